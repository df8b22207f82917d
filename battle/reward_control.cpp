#include "battle/reward_control.h"

#include "battle/music_battle_control.h"
#include "content/extra_resources.h"
#include "data/ports.h"

namespace {

struct {
  bool isOpened = false;
  MusicBattleRewardControl::Rows all, current;
} state;

const ContentControl control{"MusicBattleRewardControl", &MusicBattleRewardControl::Open,
                             &MusicBattleRewardControl::Close};

}  // namespace

Shared<DownloadPath> MusicBattleRewardControl::Data::Icon(size_t place) const {
  auto icon = model->icon.at(place);
  return icon ? ExtraResourceControl::FindPath(*icon) : nullptr;
}

void MusicBattleRewardControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, MusicBattleRewardData>::Values()) state.all.push_back({row});
}
void MusicBattleRewardControl::Close() { state = {}; }
bool MusicBattleRewardControl::IsOpened() { return state.isOpened; }

const MusicBattleRewardControl::Rows& MusicBattleRewardControl::GetCurrentRewardList() {
  bool isOfSeason = !state.current.empty() && state.current[0].SeasonCode() == MusicBattleControl::CurrentSeasonCode();
  if (!isOfSeason) UpdateRewardList();
  return state.current;
}
void MusicBattleRewardControl::UpdateRewardList() {
  state.current.clear();
  std::ranges::copy_if(state.all, std::back_inserter(state.current),
                       [](auto& row) { return row.SeasonCode() == MusicBattleControl::CurrentSeasonCode(); });
  std::ranges::stable_sort(state.current, std::greater(), &Data::WinMin);
}
