#pragma once

// The player's attendance, of all kinds.
class AttendanceSystemControl {
 public:
  static void Open();  // with the player
  static void Close();
};
