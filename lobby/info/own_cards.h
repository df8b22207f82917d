#pragma once
#include "data/ranking.h"
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"
#include "net/enums.h"

// What the player's own two cards show.

void FillBasicCard(InfoBasicView::Params&);

// What the game knows better than the server's statistics.
struct StatisticsReport {
  StatisticsInfoType type;
  std::string target;
  int32_t value;
  bool operator==(const StatisticsReport&) const = default;
};

// `ranking`: the player's row of the weekly league; null: he hasn't played this week.
std::vector<StatisticsReport> FillStatisticsCard(InfoStatisticsView::Params&, const Ranking* ranking);
