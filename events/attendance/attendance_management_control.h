#pragma once
#include "data/records/attendance.h"
#include "foundation/types.h"
#include "net/enums.h"

// The sheets that run now: of events, of new players, of those who return, and of the time played.
class AttendanceManagementControl {
 public:
  using List = std::vector<Shared<AttendanceManagementData>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static void UpdateDisplayList();  // looks anew which run

  static const List& GetAttendanceList(AttendanceType);             // the oldest first; none for the time played
  static Shared<AttendanceManagementData> Find(int32_t code);       // also one that doesn't run; null: there is none
  static Shared<AttendanceManagementData> FindPlaytimeTodayData();  // null: there is none today

  // The sheet that is shown. After a link it is its code; while those of the player's kind follow one another, its
  // place among them.
  static inline int32_t OpenIndex = 0;
};
