#pragma once

// The player's records of songs.
class RecordControl {
 public:
  static void Close();  // with the player
};
