#pragma once

// Missions that unlock pictures and videos of songs.
class MusicContentsMissionControl {
 public:
  static void Open();  // with the player
  static void Close();
};
