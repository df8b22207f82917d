#pragma once
#include "foundation/types.h"
#include "net/handler.h"

// The game server's clock, by which the whole game lives. It is asked once; from then on the device's steady clock is
// added to its answer, also for the time that the device sleeps. Its dates read 9 hours later than UTC, so days begin
// at midnight there.
class TimeControl {
 public:
  // Both ask the server. Until it has answered, nobody knows the time after Open; after Refresh the former clock goes
  // on, for the scene that opens meanwhile. `isNetworkTest`: failures come to the callback. Only the latest question
  // counts: an earlier one's callback isn't called any more.
  static void Open(std::function<void(Handle)> callback);
  static void Refresh(std::function<void(Handle)> callback, bool isNetworkTest);
  static void Close();
  static bool IsOpened();
  static bool IsSynced();

  // Now, the same during a frame. While nobody knows: -1, DateNone or 0.
  static int64_t CurrentTimeMs();
  static int64_t CurrentTimeUnixMs() { return CurrentTimeMs(); }
  static int64_t CurrentLocalTimeMs();  // since the server answered
  static DateTime CurrentTime();
  static int32_t CurrentDay();  // since 0001-01-01
  static int32_t CurrentDayOfMonth();
  static int32_t CurrentDayOfWeek();  // 0: Sunday

  // The same, read afresh.
  static int64_t RealTimeMs();
  static int64_t RealLocalTimeMs();
  static DateTime RealTime();
  static int32_t RealDay();
  static int32_t RealDayOfMonth();
  static int32_t RealDayOfWeek();
  static DateTime RealTimeBySystem();  // as the device's own clock sees it; it drifts, or somebody sets it

  // Is it after `start` and before `end`? Both are server milliseconds; with `end` 0 it is, and `remainTime` stays.
  static bool WithinPeriod(int64_t start, int64_t end, TimeSpan& remainTime);
  static bool IsTodayLogIn(DateTime time);  // is that today?

  static DateTime UnixMsToDateTime(int64_t unixMs);
  static DateTime IntConvertToDate(int32_t time);  // 202402: 2024-02-01; DateNone when it is no month
  static DateTime StringConvertToDate(std::string_view time);

  // For players, in their language.
  static std::string TimeFormat(DateTime time);              // "Mar 5 (Tue) 3 PM"
  static std::string GetTimeString(TimeSpan remainingTime);  // days and hours, hours and minutes, or less
  // The end of a period: midnight is the end of the day before, and so are the last ten minutes. `notUseTextFormat`:
  // the date alone, without the words around it.
  static std::string EndTimeFormat(DateTime time, bool notUseTextFormat = false, bool engTurmEnd = false);
};
