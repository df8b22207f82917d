#pragma once
#include "data/ranking.h"
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"
#include "net/enums.h"

// What the player's own two cards show.

// `ranking`: the player's row of the weekly league; null: without one nobody knows name and face.
void FillBasicCard(InfoBasicView::Params&, const Ranking* ranking);

// What the game knows better than the server's statistics.
struct StatisticsReport {
  StatisticsInfoType type;
  std::string target;
  int32_t value;
  bool operator==(const StatisticsReport&) const = default;
};
std::vector<StatisticsReport> FillStatisticsCard(InfoStatisticsView::Params&, const Ranking* ranking);
