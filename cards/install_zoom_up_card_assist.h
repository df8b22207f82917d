#pragma once
#include "carddata/master/card_control.h"

// Brings what the portrait of a card shows onto the device: its large photo, or its film and the picture before it.
// Tells how large they are, downloads them, and offers another try when that fails.
class InstallZoomUpCardAssist {
 public:
  static constexpr int32_t LoadingTipCount = 8;  // those that are shown meanwhile

  // True: all is there. False: the player doesn't want to, or gave up.
  using CompleteCallback = std::function<void(bool isOk)>;
  static void Open(const Shared<CardControl::Data>& card, CompleteCallback);
};
