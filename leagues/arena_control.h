#pragma once
#include "data/ranking.h"
#include "data/records/league.h"

// The arena.
class ArenaControl {
 public:
  static void GetRank(std::function<void(int32_t result)>);

  struct ArenaWeeklyRanking : Ranking {                                  // a player's row
    ArenaWeeklyRanking(const ArenaWeeklyInfo::Ranking&, int32_t index);  // -1: out of no list
  };

  static Shared<ArenaWeeklyRanking> MyRanking();  // null: the player has no place
};
