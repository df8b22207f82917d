#pragma once
#include "foundation/types.h"

// Gifts for the time that the player spends in the game on one day.
class PlaytimeAttendanceControl {
 public:
  static void SetupPlayTimePrefabs(int32_t seconds);  // played today
  static DateTime TodayPref();                        // the day that they belong to
  static void SetTodayPref(DateTime);
  static void Playtime_Refill(int32_t playTimeTakeable, int32_t playTimeStatus);  // as the server has it
};
