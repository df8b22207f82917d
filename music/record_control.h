#pragma once
#include "engine/std.h"

// The player's records of songs.
class RecordControl {
 public:
  static void Open();   // once the records have come
  static void Close();  // with the player

  static void SetMyRecordReceiveTime(int32_t yearMonth);  // 202402: the month that the records belong to
  static void SetMyRecordReceiveTimeClient();             // ... by the clock
  static void CheckMonthlyAchievementMusic();             // counts anew; a new month begins with empty records

  static inline int64_t startAt = 0;  // when the present play began: it counts for that season. Server milliseconds
};
