#pragma once
#include "engine/std.h"

// Sheets that give something for each day on which the player comes. Each of these ends when its popups are closed, and
// at once when nothing is due.

class AttendanceAssist {  // that of the month, once a day
 public:
  static void Open(bool forceUpdate, std::function<void(bool isChanged)>);
  static void Close();
};

class ComebackAttendanceAssist {  // for those who were away long
 public:
  static void Open(std::function<void()> closed);
  static void Close();
};

class EventAttendanceAssist {  // the sheet of that code
 public:
  static void Open(int16_t code, bool isEvent, std::function<void()> closed);
};

class PlaytimeAttendanceAssist {  // for the time played today
 public:
  static void Open(std::function<void()> closed);
};
