#pragma once
#include "engine/std.h"

// Seven days of gifts for those who were away long. The server says when they begin.
class ComebackAttendanceAssist {
 public:
  static void Open(std::function<void()> closed);  // at once when nothing is due
  static void Close();                             // whoever waits for it isn't told any more
};
