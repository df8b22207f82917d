#pragma once
#include "engine/std.h"

// What awaits the places of a league's room at the end of the week. Places count from 0. The stand-in server reckons
// with it too, so it stands in a header alone.

enum class LeagueZone : int32_t { Promote, Degrade, Keep };

inline LeagueZone ZoneOf(int32_t place, int32_t places, int32_t promote, int32_t degrade) {
  if (place < promote) return LeagueZone::Promote;
  return place < places - degrade ? LeagueZone::Keep : LeagueZone::Degrade;
}

enum class LeagueRankState : int32_t { Up, Freeze, Down };

// Who hasn't played falls, wherever he stands: nobody rises without a score.
inline LeagueRankState RankStateOf(int32_t place, int64_t score, int32_t places, int32_t promote, int32_t degrade) {
  if (score != 0 && place < promote) return LeagueRankState::Up;
  if (score != 0 && place < places - degrade) return LeagueRankState::Freeze;
  return degrade > 0 ? LeagueRankState::Down : LeagueRankState::Freeze;
}
