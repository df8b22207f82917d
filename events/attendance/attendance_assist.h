#pragma once
#include "engine/std.h"

// The calendar of the month, in which each day brings something.
class AttendanceAssist {
 public:
  // Once a day, while today's reward is open. `forceUpdate`: the player wants to see it. `isChanged`: a new day has
  // begun since the last time. When a request fails the game begins anew, and nobody is told.
  static void Open(bool forceUpdate, std::function<void(bool isChanged)>);
  static void Close();  // whoever waits for it isn't told any more
};
