#pragma once

// The live battle against another player.
class MusicBattleControl {
 public:
  static void Open();  // with the player
  static void Close();
};
