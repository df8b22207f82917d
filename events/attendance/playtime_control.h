#pragma once
#include "content/types.h"
#include "data/records/attendance.h"
#include "foundation/types.h"

// Gifts for the time that the player spends in the game on one day. Open while the contents are.
class PlaytimeAttendanceControl {
 public:
  static void Open();
  static void Close();

  // --- Today's table.
  struct PlaytimeStruct {     // a step
    int32_t RunningTime = 0;  // minutes
    Shared<DownloadPath> Icon;
    int32_t Quantity = 0;
    bool ItemShow = false;  // the quantity is shown
  };
  static bool IsOffered();  // there is one
  static int16_t Code();
  static const std::vector<PlaytimeStruct>& Steps();
  static bool IsRewardReady();  // a step was reached and not taken
  static void UpdateTaken();    // asks the server which were
  static void SetTaken(const PlaytimeAttendance&);
  static void SetTaken(int32_t step);  // from 1
  static inline bool Renew = false;    // another day's table has taken its place

  // --- The time. It counts from the first call of StartCounting on, also during plays.
  static void StartCounting();
  static bool IsCounting();
  static int32_t TodaySeconds();
  static int32_t CumulTimePref();                     // of them those that the device has stored
  static int32_t CumulativeSec();                     // and those that came since
  static void SetupPlayTimePrefabs(int32_t seconds);  // stores that sum
  static DateTime TodayPref();                        // the day that they belong to
  static void SetTodayPref(DateTime);
  // The server knows that a step was reached, perhaps on another device. Status 2: it can be taken.
  static void Playtime_Refill(int32_t playTimeTakeable, int32_t playTimeStatus);
};
