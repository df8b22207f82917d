#pragma once
#include "data/enums.h"

// Brings what a card of a special theme needs for its space onto the device, before the scene "CardDetail" shows it.
class InstallSpecialTypeCardAssist {
 public:
  // True: all is there. False: the player doesn't want to, or gave up, or the card is none of these.
  using CompleteCallback = std::function<void(bool isOk)>;
  static void Open(int32_t cardCode, CardGrade, CompleteCallback);
};
