#pragma once
#include "engine/std.h"

// The verdict of the battle that has just ended.
class MusicBattleJudgmentAssist {
 public:
  static void Open(std::function<void()> closed);
};

// Whom the player has passed in the ranking by it. Answers at once when there is nobody.
class MusicBattleReversalAssist {
 public:
  static void Open(std::function<void()> closed);
};
