#pragma once

// The player's attendance, of all kinds.
class AttendanceSystemControl {
 public:
  static void Open();  // with the player
  static void Close();

  // Each asks the server. 1000, or the code of what went wrong.
  using Answer = std::function<void(int32_t result)>;
  static void GetNewAndComebackAttendanceInfo(Answer);
  static void CheckEventAttendanceInfo(Answer);
  static void GetPlaytimeAttendanceInfo();  // for PlaytimeAttendanceControl, if it has something for today
};
