#pragma once
#include "engine/std.h"

// The gifts for the time played today.
class PlaytimeAttendanceAssist {
 public:
  static void Open(std::function<void()> closed);  // never called on a day without them
};
