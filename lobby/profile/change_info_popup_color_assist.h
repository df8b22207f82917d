#pragma once
#include "engine/std.h"

// The player chooses the two colours of the own card.
class ChangeInfoPopupColorAssist {
 public:
  static void Open(std::function<void()> closed);
};
