#pragma once
#include "data/records/attendance.h"
#include "foundation/types.h"
#include "net/enums.h"

// Attendance during an event, of new players, and of those who return.
class EventAttendanceControl {
 public:
  static DateTime NewAndComebackEndTime();  // DateNone: there is none
  static bool IsNewAndComebackAttendance();
  static bool IsUpdateNewAndComebackAttendanceButton();                      // it hasn't ended
  static bool IsNewMark();                                                   // a reward waits
  static void OpenPopupStore(std::function<void()> closed, AttendanceType);  // offers that follow such a day
};

// The sheets by the kind of player that they are for.
class AttendanceManagementControl {
 public:
  using List = std::vector<Shared<AttendanceManagementData>>;
  static const List& GetAttendanceList(AttendanceType);
  static inline int32_t OpenIndex = 0;  // the sheet that opens first
};
