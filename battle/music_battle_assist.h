#pragma once
#include "engine/std.h"

// The battle's popups. They answer when they are closed, and at once when nothing is due.

class MusicBattleAssist {  // the way into a battle
 public:
  static void Open(std::function<void()> closed, bool isAutoOpenLobby);
};
class MusicBattleResultAssist {  // what a season has brought
 public:
  static void Open(std::function<void()> closed);
};
class MusicBattleInfoAssist {  // a new season
 public:
  static void Open(std::function<void()> closed);
};
