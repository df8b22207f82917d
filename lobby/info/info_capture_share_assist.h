#pragma once
#include "engine/std.h"

// The player's cards upright, as pictures to be shared: the first alone, or both.
class InfoCaptureShareAssist {
 public:
  static void Open(std::function<void()> closed);  // while the player's information is open, whose cards it shows
};
