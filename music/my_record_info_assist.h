#pragma once
#include "engine/std.h"

// Shows the player's records of the selected song, and what the month's records give.
class MyRecordInfoAssist {
 public:
  // Does nothing without a song whose prior one is cleared; then nobody is told.
  static void Open(std::function<void()> closed);
};
