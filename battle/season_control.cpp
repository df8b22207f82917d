#include "battle/season_control.h"

#include "app/texts/locale.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "foundation/time.h"
#include "net/time_control.h"

namespace {

struct {
  bool isOpened = false;
  std::vector<Shared<MusicBattleSeasonControl::Data>> seasons;  // in the order of the table
} state;

const ContentControl control{"MusicBattleSeasonControl", &MusicBattleSeasonControl::Open,
                             &MusicBattleSeasonControl::Close};

}  // namespace

void MusicBattleSeasonControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, MusicBattleSeasonData>::Values())
    state.seasons.push_back(std::make_shared<Data>(row));
}
void MusicBattleSeasonControl::Close() { state = {}; }
bool MusicBattleSeasonControl::IsOpened() { return state.isOpened; }

Shared<MusicBattleSeasonControl::Data> MusicBattleSeasonControl::Find(int16_t code) {
  auto found = std::ranges::find(state.seasons, code, [](auto& season) { return season->Code(); });
  return found == state.seasons.end() ? nullptr : *found;
}
Shared<MusicBattleSeasonControl::Data> MusicBattleSeasonControl::Current(DateTime now) {
  auto found = std::ranges::find_if(state.seasons, [now](auto& season) { return season->IsCurrent(now); });
  return found == state.seasons.end() ? nullptr : *found;
}

std::string MusicBattleSeasonControl::Data::EventNameLocale() const {
  return LocaleControl::GetString(model->eventNameLocale);
}
std::string MusicBattleSeasonControl::Data::HelpDescLocale() const {
  return LocaleControl::GetString(model->helpDescLocale);
}

const std::vector<int16_t>& MusicBattleSeasonControl::Data::Musics() const {
  if (!musics_) musics_ = fromText<std::vector<int16_t>>(model->musicCode);
  return *musics_;
}

bool MusicBattleSeasonControl::Data::IsCurrent(DateTime now) const {
  if (StartAt() == 0 && EndAt() == 0) return true;
  return TimeExtension::MsToDateTime(StartAt()) <= now && now < TimeExtension::MsToDateTime(EndAt());
}

bool MusicBattleSeasonControl::Data::IsAvaliablePlay() const {
  auto now = TimeControl::CurrentTime();
  bool isLaidOut = avaliablePlayUpdateTime_ != DateNone && avaliablePlayUpdateTime_.Day() == now.Day();
  if (!isLaidOut || IsForcedRequest) LayOut(now);
  return std::ranges::any_of(windows_, [now](auto& window) { return window.Contains(now); });
}

void MusicBattleSeasonControl::Data::LayOut(DateTime now) const {
  IsForcedRequest = false;
  avaliablePlayUpdateTime_ = now;
  windows_.clear();
  for (size_t i = 0; i < model->playableTimeStart.size(); ++i) {
    auto &start = model->playableTimeStart[i], &end = model->playableTimeEnd[i];
    if (start.empty()) continue;
    if (auto window = WindowAround(now, start, end))
      windows_.push_back(*window);
    else if (!std::exchange(isFaultTold_, true))
      DebugX::LogError("battle season {0} has hours that can't be read: {1} to {2}", Code(), start, end);
  }
}

DateTime MusicBattleSeasonControl::Data::GetNextOpenTime() const {
  return IsAvaliablePlay() ? DateLast : NextOpening(TimeControl::CurrentTime(), windows_);
}
