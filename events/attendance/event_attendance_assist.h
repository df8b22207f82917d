#pragma once
#include "engine/std.h"

// Sheets of days: that of an event, or all for the player's kind, one after another.
class EventAttendanceAssist {
 public:
  static void Open(int32_t code, bool isEvent, std::function<void()> closed);
};
