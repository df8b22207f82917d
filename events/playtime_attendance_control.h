#pragma once
#include "foundation/types.h"

// Gifts for the time that the player spends in the game on one day.
class PlaytimeAttendanceControl {
 public:
  static bool IsOffered();      // there is a sheet for today
  static void StartCounting();  // from the first call on, the time in the game counts
  static bool IsRewardReady();  // enough for the next gift

  static void SetupPlayTimePrefabs(int32_t seconds);  // played today
  static DateTime TodayPref();                        // the day that they belong to
  static void SetTodayPref(DateTime);
  static void Playtime_Refill(int32_t playTimeTakeable, int32_t playTimeStatus);  // as the server has it
};
