#pragma once
#include "app/records/reward.h"
#include "events/attendance/attendance_control.h"
#include "events/attendance/comeback_attendance_control.h"
#include "net/enums.h"

// The player's attendance, of all kinds: what the server knows of it, and every request. Open while somebody is signed
// in. What a request takes belongs to the player from its answer on.
class AttendanceSystemControl {
 public:
  static void Open();
  static void Close();

  using Answer = std::function<void(int32_t result)>;  // 1000, or the code of what went wrong
  using CheckAttendanceCallback = std::function<void(int32_t result, ProvideList)>;  // no rewards: nothing was taken
  static constexpr int32_t ALREADY_TAKEN = -12009, NOT_REACHED = -12010;             // such codes

  // --- The calendar of the present month.
  struct AttendanceItem {
    Shared<AttendanceControl::Data> Data;  // null: the day gives nothing
    bool IsTakeReward = false;
  };
  static void GetAttendanceInfo(Answer);
  static void CheckAttendance(CheckAttendanceCallback);   // takes today's
  static const std::map<int32_t, AttendanceItem>& Map();  // by the day of the month; empty until the first answer
  static const AttendanceItem* Find(int32_t day);
  static bool IsTakeReward();  // today's was taken
  static int16_t ConsecutiveCount();
  static std::string GetMonthText(int32_t month);  // "JANUARY"
  static inline DateTime LastOpenTime = DateNone;  // when the player looked at it last

  // --- Sheets. The answers stand in EventAttendanceControl. Days count from 1 here, as on the server.
  static void GetNewAndComebackAttendanceInfo(Answer);  // all of the player's kind
  static void CheckEventAttendanceInfo(Answer);         // says that the player came today
  static void GetEventAttendanceInfo(const AttendanceManagementData&, Answer);
  static void NewAndComebackAttendance(const AttendanceManagementData&, int32_t day, CheckAttendanceCallback);

  // --- Seven days for those who were away long. The request takes today's reward. -1000: nothing is due.
  struct ComebackAttendanceItem {
    ComebackStatus status;
    Shared<ComebackAttendanceControl::Data> Data;
    ProvideList ProvideList;
  };
  static void ComebackAttendanceGetAndTake(Answer);
  static inline Shared<ComebackAttendanceItem> ComebackItem;  // null: none is shown

  // --- Time played. After midnight the server may need a moment for the new day's record: it is asked three times, and
  // `isToday` says whether it was there.
  using PlaytimeCallback = std::function<void(int32_t result, const PlaytimeAttendance&, bool isToday)>;
  static void GetPlaytimeAttendanceInfo(int16_t playtimeCode, PlaytimeCallback);
  static void TakePlaytimeAttendance(int16_t playtimeCode, int16_t step, CheckAttendanceCallback);
};
