#pragma once

// The live battle against another player.
class MusicBattleControl {
 public:
  static void Open();  // with the player
  static void Close();
  static bool IsOpenMusicBattle();  // a season runs,
  static bool IsAvaliablePlay();    // and battles are fought at this hour
};
