#pragma once
#include "leagues/arena/arena_control.h"
#include "leagues/weekly/league_control.h"
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"

// Another player, as the server tells of him, and what the two cards show of that.
struct OtherPlayer {
  int32_t leagueClass = -1;  // -1: none
  Shared<LeagueControl::WeeklyRanking> weekly;
  Shared<ArenaControl::ArenaWeeklyRanking> arena;  // null: he isn't there
  std::optional<PlayerInfo> profile;
  std::optional<std::map<StatisticsInfoType, StatisticsInfo>> statistics;  // of each kind the one that ends first

  void Keep(const std::vector<StatisticsInfo>&);
  int32_t Statistic(StatisticsInfoType) const;        // -1: there is none
  int32_t StatisticTarget(StatisticsInfoType) const;  // what it is about; -1: nothing
  const Ranking* Row() const;                         // of the weekly league, or else of the arena
};

void FillBasicCard(InfoBasicView::Params&, const OtherPlayer&);
void FillStatisticsCard(InfoStatisticsView::Params&, const OtherPlayer&);
