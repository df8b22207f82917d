#pragma once
#include "engine/std.h"

// Shows who holds the records of the selected song in each season, and what that gives.
class NewWorldRecordAssist {
 public:
  // `isAll`: the player wants to be done with all records.
  static void Open(std::function<void(bool isAll)> closed);
};
