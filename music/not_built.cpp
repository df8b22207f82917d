#include "app/ports/music.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/paths.h"
#include "content/version_index.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "foundation/uri.h"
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

Shared<DownloadPath> ToFile(const std::string& url, const std::string& filePath) {
  if (url.empty()) return nullptr;
  return std::make_shared<DownloadPath>(WWWFile::TYPE::Bytes, url, filePath, UriQuery::ExtractQueryText(url), true);
}

const bool isFilled = [] {
  Ports::MusicControl_GroupOf = [](int32_t music) {
    auto data = MusicControl::GetData(int16_t(music));
    return data ? data->GroupCode() : -1;
  };
  return true;
}();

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

std::string MusicControl::Data::MusicName() const { return LocaleControl::GetString(model->localeName); }
std::string MusicControl::Data::DisplayGroupName() const {
  return LocaleControl::GetString(model->localeDisplayGroupName);
}

Shared<DownloadPath> MusicControl::Data::ImagePath() const {
  return AssetPathControl::ToImagePath(model->image, AssetPathControl::PATH_FOLDER_IMAGE_MUSIC, std::to_string(Code()));
}
Shared<DownloadPath> MusicControl::Data::SoundDownloadPath() const {
  return ToFile(model->sound, AssetControl::MakeSoundFilePath(Code()));
}
Shared<DownloadPath> MusicControl::Data::SeqDownloadPath(Difficult difficult) const {
  switch (difficult) {
    case Difficult::EASY:
      return ToFile(model->seqEasy, AssetControl::MakeSeqEasyFilePath(Code()));
    case Difficult::NORMAL:
      return ToFile(model->seqNormal, AssetControl::MakeSeqNormalFilePath(Code()));
    case Difficult::HARD:
      return ToFile(model->seqHard, AssetControl::MakeSeqHardFilePath(Code()));
  }
  return nullptr;
}
bool MusicControl::Data::IsInstalled(Difficult difficult) const {
  for (auto& file : {ImagePath(), SoundDownloadPath(), SeqDownloadPath(difficult)})
    if (!file || !WWWFile::DownloadPathExists(file)) {
      DebugX::LogWarning("song {0} isn't installed: {1}", Code(), file ? file->Url() : "no chart");
      return false;
    }
  return true;
}

void RecordControl::Open() {}
void RecordControl::Close() {}
void RecordControl::SetMyRecordReceiveTime(int32_t) {}
void RecordControl::SetMyRecordReceiveTimeClient() {}
void RecordControl::CheckMonthlyAchievementMusic() {}

void MusicRankingControl::Open() {}
void MusicRankingControl::Close() {}
void MusicContentsMissionControl::Open() {}
void MusicContentsMissionControl::Close() {}
void MusicContentsMissionControl::GetContentMissionList_MusicCheck(const std::vector<int16_t>&,
                                                                   std::function<void(int32_t)> done) {
  done(1000);
}
