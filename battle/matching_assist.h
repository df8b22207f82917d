#pragma once
#include "engine/std.h"

// Waits for an opponent, and leads to the battle. Whom it finds, only the server decides: server/battle/match.cpp.
class MusicBattleMatchingAssist {
 public:
  // With what the search has given. `closed` gets true when one was found, whatever comes of it.
  static void Open(const std::string& token, const std::string& serverURL, std::function<void()> loaded,
                   std::function<void(bool isMatched)> closed);
};

// Waits until there is room for another search, and makes it.
class MusicBattleMatchingWaitAssist {
 public:
  // `closed` gets false when the player has given up.
  static void Open(std::function<void()> loaded, std::function<void(bool isWaitingDone)> closed);
};
