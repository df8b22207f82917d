#include "leagues/weekly/league_reward_info_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "foundation/log.h"
#include "leagues/weekly/league_control.h"
#include "leagues/weekly/screens/league_reward_info_popup.h"
#include "wallet/rewards/providable_item_control.h"

// What the weekly league gives, as tables.

namespace {

using Table = LeagueWeeklyRewardControl;

constexpr int32_t classesOfTier = 3;

std::vector<WeeklyRewardItems::Total> Classes() {
  std::vector<WeeklyRewardItems::Total> lines;
  for (int16_t code : Table::GetAllClassIndex(true)) {
    auto leagueClass = LeagueWeeklyClass(code);
    lines.push_back({.leagueClass = code,
                     .leagueName = Table::GetClassName(code),
                     .averageScore = LeagueControl::GetLastLeagueAverage(leagueClass),
                     .bonusText = Table::FindClass(leagueClass)->BonusReward(),
                     .selected = leagueClass == LeagueControl::LeagueClass()});
  }
  return lines;
}

std::vector<WeeklyRewardItems::Detail> RanksOf(int32_t tier) {
  using namespace ProvidableItemControl::ProvidableCash;
  int32_t first = tier * classesOfTier;
  size_t ranks = 0;
  for (int32_t i = 0; i < classesOfTier; i++) ranks = std::max(ranks, Table::GetLeagueData(first + i).size());
  auto mine = LeagueControl::MyRanking();
  std::vector<WeeklyRewardItems::Detail> lines;
  for (int32_t rank = 0; rank < int32_t(ranks); rank++) {
    auto& line = lines.emplace_back();
    line.grade = rank;
    for (int32_t i = 0; i < classesOfTier; i++) {
      auto row = Table::FindDetailInfo(first + i, rank);
      if (!row) {
        DebugX::LogError("데이터 확인해주세요. > {0} / {1} / {2} / {3}", "Detail", first, rank, first + i);
        continue;
      }
      bool isMine = first + i == int32_t(LeagueControl::LeagueClass()) && mine && mine->Rank == rank;
      line.items[size_t(i)] = {GetProvidableCashType(row->ItemType()), row->Quantity(), isMine};
    }
  }
  return lines;
}

}  // namespace

void LeagueRewardInfoAssist::Open(std::function<void()> closed) {
  auto params = std::make_shared<LeagueRewardInfoPopup::Params>();
  params->icon = T(21700213);
  params->title = T(21700208);
  params->tabNames = {T(10600231)};
  params->totalTierCount = Table::GetTotalTierCount();
  for (int32_t tier = 0; tier < 5; tier++) params->tabNames.push_back(Table::GetTierName(tier * classesOfTier));
  params->innerHeader1 = T(21700209);
  params->innerHeader2 = T(21700210);
  params->innerHeader3 = T(21700212);
  params->classes = Classes();
  params->ranksOf = &RanksOf;
  params->nameOf = &Table::GetClassName;
  ViewControl::OpenPopup("Custom/Popup_League_Reward_Info", params, ViewControl::Telling(closed));
}
