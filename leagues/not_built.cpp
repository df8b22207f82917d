#include "leagues/arena_control.h"
#include "leagues/league_control.h"

// What others ask of this folder before it is built: players without a place.

LeagueControl::WeeklyRanking::WeeklyRanking(const LeagueWeeklyInfo::Ranking& row) : Ranking(row) {}
LeagueWeeklyClass LeagueControl::LeagueClass() { return {}; }
Shared<LeagueWeeklyRewardControl::Data> LeagueWeeklyRewardControl::FindClass(LeagueWeeklyClass) { return nullptr; }
ArenaControl::ArenaWeeklyRanking::ArenaWeeklyRanking(const ArenaWeeklyInfo::Ranking& row, int32_t) : Ranking(row) {}
