#include "data/ports.h"
#include "music/music_contents_mission_control.h"
#include "music/music_control.h"
#include "music/music_ranking_control.h"
#include "music/record_control.h"

// What others ask of this folder before it is built: the songs as the table has them.

namespace {

struct {
  std::map<int16_t, Shared<MusicControl::Data>> all;
  std::vector<Shared<MusicControl::Data>> displayed;
} songs;

const ContentControl control{"MusicControl", &MusicControl::Open, &MusicControl::Close};

}  // namespace

void MusicControl::Open() {
  Close();
  for (auto row : Storage<int16_t, MusicData>::Values()) {
    auto song = songs.all[row->code] = std::make_shared<Data>(row);
    if (!row->isHidden && !row->isMusicBattle) songs.displayed.push_back(song);
  }
}
void MusicControl::Close() { songs = {}; }

Shared<MusicControl::Data> MusicControl::GetData(int16_t code) {
  auto found = songs.all.find(code);
  return found == songs.all.end() ? nullptr : found->second;
}
const std::vector<Shared<MusicControl::Data>>& MusicControl::DisplayList() { return songs.displayed; }
bool MusicControl::IsDisplayMusic(int16_t code) {
  return std::ranges::any_of(songs.displayed, [code](auto& song) { return song->Code() == code; });
}

Shared<MusicControl::Data> MusicControl::Data::Link() const { return GetData(model->linkedMusic.value_or(-1)); }
Shared<MusicControl::Data> MusicControl::Data::PriorMusic() const { return GetData(model->priorMusic.value_or(-1)); }
double MusicControl::Data::TimeAnniversaryBonusValue() const { return 0; }

void RecordControl::Open() {}
void RecordControl::Close() {}
void RecordControl::SetMyRecordReceiveTime(int32_t) {}
void RecordControl::SetMyRecordReceiveTimeClient() {}
void RecordControl::CheckMonthlyAchievementMusic() {}

void MusicRankingControl::Open() {}
void MusicRankingControl::Close() {}
void MusicContentsMissionControl::Open() {}
void MusicContentsMissionControl::Close() {}
