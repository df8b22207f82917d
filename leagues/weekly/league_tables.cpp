#include "leagues/weekly/league_tables.h"

#include "app/ports/leagues.h"
#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "ui/readable_color.h"

namespace {

constexpr int32_t classesOfTier = 3, classes = 15;
constexpr int16_t cutlineCodeNumber = 1000;  // rows below it stand for a class, those above for a rank

struct {
  TableRows<int16_t, LeagueWeeklyInfoData, LeagueWeeklyInfoControl::Data> classes;
  TableRows<int16_t, LeagueWeeklyRewardData, LeagueRankReward> rewards;
} tables;

const ContentControl infos{"LeagueWeeklyInfoControl", &LeagueWeeklyInfoControl::Open, &LeagueWeeklyInfoControl::Close};
const ContentControl rewards{"LeagueWeeklyRewardControl", &LeagueWeeklyRewardControl::Open,
                             &LeagueWeeklyRewardControl::Close};
const bool isFilled = [] {
  Ports::LeagueWeeklyRewardControl_FindDetailInfo = [](int16_t leagueClass, int32_t rank) {
    return LeagueWeeklyRewardControl::FindDetailInfo(leagueClass, rank);
  };
  return true;
}();

bool IsOfClass(const LeagueRankReward& row) { return row.Grade() == 0 && row.Code() < cutlineCodeNumber; }

}  // namespace

// --- The classes

std::string LeagueWeeklyInfoControl::Data::ClassName() const { return T(model->className); }
std::string LeagueWeeklyInfoControl::Data::BonusReward() const { return T(model->rateLocale); }
std::string LeagueWeeklyInfoControl::Data::BonusText() const { return T(model->bonusLocale); }
Color LeagueWeeklyInfoControl::Data::ClassColor() const {
  return ReadableColor(model->classColor, {255, 255, 255, 255}, "league", Code());
}

void LeagueWeeklyInfoControl::Open() {
  tables.classes.Open([](auto& row) { return std::make_shared<Data>(Data{row}); });
}
void LeagueWeeklyInfoControl::Close() { tables.classes.Close(); }
bool LeagueWeeklyInfoControl::IsOpened() { return tables.classes.IsOpened(); }
Shared<LeagueWeeklyInfoControl::Data> LeagueWeeklyInfoControl::Find(int32_t leagueClass) {
  return tables.classes.Find(int16_t(leagueClass));
}

// --- Their rewards

void LeagueWeeklyRewardControl::Open() {
  tables.rewards.Open([](auto& row) {
    auto reward = std::make_shared<Data>(Data{row});
    if (IsOfClass(*reward)) reward->info = LeagueWeeklyInfoControl::Find(int32_t(row->leagueClass));
    return reward;
  });
}
void LeagueWeeklyRewardControl::Close() { tables.rewards.Close(); }
bool LeagueWeeklyRewardControl::IsOpened() { return tables.rewards.IsOpened(); }

Shared<LeagueRankReward> LeagueWeeklyRewardControl::Find(int16_t code) { return tables.rewards.Find(code); }
Shared<LeagueRankReward> LeagueWeeklyRewardControl::FindClass(LeagueWeeklyClass leagueClass) {
  for (auto& [code, row] : tables.rewards.All())
    if (IsOfClass(*row) && row->LeagueClass() == leagueClass) return row;
  return nullptr;
}
Shared<LeagueRankReward> LeagueWeeklyRewardControl::FindDetailInfo(int32_t leagueClass, int32_t rank) {
  for (auto& [code, row] : tables.rewards.All())
    if (int32_t(row->LeagueClass()) == leagueClass && row->Grade() == rank) return row;
  return nullptr;
}
LeagueWeeklyRewardControl::Rows LeagueWeeklyRewardControl::GetLeagueData(int32_t leagueClass) {
  Rows rows;
  for (auto& [code, row] : tables.rewards.All())
    if (int32_t(row->LeagueClass()) == leagueClass && code > cutlineCodeNumber) rows.push_back(row);
  return rows;
}

std::vector<int16_t> LeagueWeeklyRewardControl::GetAllClassIndex(bool isReverse) {
  std::vector<int16_t> found;
  for (auto& [code, row] : tables.rewards.All())
    if (IsOfClass(*row)) found.push_back(int16_t(row->LeagueClass()));
  std::ranges::sort(found);
  if (isReverse) std::ranges::reverse(found);
  return found;
}
int32_t LeagueWeeklyRewardControl::GetTotalTierCount() {
  return int32_t(GetAllClassIndex(false).size()) / classesOfTier;
}

std::string LeagueWeeklyRewardControl::GetClassName(int32_t leagueClass) {
  constexpr int32_t NAME_OF_BRONZE1 = 10600216;
  return leagueClass >= 0 && leagueClass < classes ? T(NAME_OF_BRONZE1 + leagueClass) : "";
}
std::string LeagueWeeklyRewardControl::GetTierName(int32_t leagueClass) {
  constexpr int32_t NAME_OF_BRONZE = 10600232;
  return leagueClass >= 0 && leagueClass < classes ? T(NAME_OF_BRONZE + leagueClass / classesOfTier) : "";
}
