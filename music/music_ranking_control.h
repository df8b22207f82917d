#pragma once

// The best players of each song.
class MusicRankingControl {
 public:
  static void Open();  // with the player
  static void Close();
};
