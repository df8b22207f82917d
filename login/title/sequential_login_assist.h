#pragma once
#include "engine/std.h"

// Waits until it is the player's turn, with a countdown when that takes longer.
class SequentialLoginAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
  static void Close();
};
