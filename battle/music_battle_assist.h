#pragma once
#include "engine/std.h"

// The battle's popups. They answer when they are closed, and at once when nothing is due.

// The way into a battle: the season with its ranking, and from there to an opponent.
class MusicBattleAssist {
 public:
  // `opening` is called just before the popup opens. isAutoOpenLobby: whoever closes it on the result screen comes to
  // the lobby.
  static void Open(std::function<void()> closed, std::function<void()> opening, bool isAutoOpenLobby);
};
class MusicBattleResultAssist {  // what a season has brought
 public:
  static void Open(std::function<void()> closed);
};
class MusicBattleInfoAssist {  // a new season
 public:
  static void Open(std::function<void()> closed);
};
class MusicBattleRewardAssist {  // what the season gives for its wins
 public:
  static void Open(std::function<void()> closed);
};
class MusicBattleEndAssist {  // nobody opens it
 public:
  static void Open(std::function<void()> closed);
};
