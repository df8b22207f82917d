#pragma once
#include "engine/std.h"

// Shows the player's records of the selected song, and what the month's records give.
class MyRecordInfoAssist {
 public:
  static void Open(std::function<void()> closed);
};
