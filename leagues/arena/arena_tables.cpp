#include "leagues/arena/arena_tables.h"

#include "app/ports/leagues.h"
#include "app/texts/locale.h"
#include "carddata/master/table_rows.h"
#include "content/extra_resources.h"
#include "net/time_control.h"

namespace {

struct {
  TableRows<int16_t, ArenaInfoData, ArenaInfoControl::Data> arenas;
  TableRows<int16_t, ArenaRewardData, ArenaReward> rewards;
} tables;

const bool isFilled = [] {
  return Ports::ArenaRewardControl_FindDetailInfo = &ArenaRewardControl::FindDetailInfo, true;
}();

DateTime ToDate(const std::optional<int64_t>& unixMs) {
  return unixMs ? TimeControl::UnixMsToDateTime(*unixMs) : DateNone;
}

}  // namespace

// --- Arenas

std::string ArenaInfoControl::Data::ArenaLocale() const { return LocaleControl::GetString(model->arenaLocale); }
std::string ArenaInfoControl::Data::HelpLocale(size_t index) const {
  return LocaleControl::GetString(model->helpLocale.at(index));
}
DateTime ArenaInfoControl::Data::ArenaStartTime() const { return ToDate(model->arenaStartTime); }
DateTime ArenaInfoControl::Data::ArenaEndTime() const { return ToDate(model->arenaEndTime); }
Shared<DownloadPath> ArenaInfoControl::Data::EntryFeeIcon(size_t index) const {
  return ExtraResourceControl::FindPath(model->entryFeeIcon.at(index));
}
Shared<DownloadPath> ArenaInfoControl::Data::EntryRewardIcon(size_t index) const {
  return ExtraResourceControl::FindPath(model->entryRewardIcon.at(index));
}

void ArenaInfoControl::Open() {
  tables.arenas.Open([](auto& row) { return std::make_shared<Data>(Data{row}); });
}
void ArenaInfoControl::Close() { tables.arenas.Close(); }
bool ArenaInfoControl::IsOpened() { return tables.arenas.IsOpened(); }
Shared<ArenaInfoControl::Data> ArenaInfoControl::Find(int16_t code) { return tables.arenas.Find(code); }

Shared<ArenaInfoControl::Data> ArenaInfoControl::FindArenaDataOpen(std::optional<LeagueWeeklyClass> entryLeague,
                                                                   DateTime now) {
  for (auto& [code, arena] : tables.arenas.All())
    if (arena->EntryLeagueClass() == entryLeague && arena->ArenaStartTime() <= now && now < arena->ArenaEndTime())
      return arena;
  return nullptr;
}
Shared<ArenaInfoControl::Data> ArenaInfoControl::FindArenaData(std::optional<LeagueWeeklyClass> league) {
  Shared<Data> last;
  for (auto& [code, arena] : tables.arenas.All())
    if (arena->EntryLeagueClass() == league) last = arena;
  return last;
}
DateTime ArenaInfoControl::FindNextArenaTime(LeagueWeeklyClass league, DateTime now) {
  DateTime next = DateLast;
  for (auto& [code, arena] : tables.arenas.All())
    if (arena->EntryLeagueClass() == league && arena->ArenaStartTime() > now)
      next = std::min(next, arena->ArenaStartTime());
  return next;
}

// --- Their rewards

std::string ArenaReward::RankingLocale() const { return LocaleControl::GetString(model->rankingLocale); }

void ArenaRewardControl::Open() {
  tables.rewards.Open([](auto& row) { return std::make_shared<Data>(Data{row}); });
}
void ArenaRewardControl::Close() { tables.rewards.Close(); }
bool ArenaRewardControl::IsOpened() { return tables.rewards.IsOpened(); }
Shared<ArenaReward> ArenaRewardControl::Find(int16_t code) { return tables.rewards.Find(code); }
Shared<ArenaReward> ArenaRewardControl::FindDetailInfo(int32_t rank) {
  for (auto& [code, row] : tables.rewards.All())
    if (row->GradeMax() > rank || (row->GradeMin() <= rank && row->GradeMax() == -1)) return row;
  return nullptr;
}
int32_t ArenaRewardControl::TotalCount() { return int32_t(tables.rewards.All().size()); }
