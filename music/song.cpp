#include "music/song.h"

#include "app/texts/locale.h"
#include "carddata/master/artist_type_control.h"
#include "content/local_paths.h"
#include "content/stored/version_index.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/time.h"
#include "foundation/uri.h"
#include "music/music_control.h"
#include "music/record_control.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "ui/readable_color.h"

namespace {

std::vector<std::string> Parts(std::string_view text) {
  auto parts = StringExtension::Split(text, ",");
  return {parts.begin(), parts.end()};
}

Shared<DownloadPath> ToFile(const std::string& url, const std::string& filePath) {
  return std::make_shared<DownloadPath>(WWWFile::TYPE::Bytes, url, filePath, UriQuery::ExtractQueryText(url), true);
}

bool IsInstalledFile(const Shared<DownloadPath>& path) {
  return path && (path->IsBuiltIn() || WWWFile::DownloadPathExists(path));
}

std::vector<int32_t> Singers(const MusicData& song) {
  if (song.artistCode.empty()) return {};
  try {
    return fromText<std::vector<int32_t>>(song.artistCode);
  } catch (const JsonError& error) {
    DebugX::LogWarning("the singers of song {0}: {1}", song.code, error);
    return {};
  }
}

void AddBirthday(Anniversary& all, const Shared<ArtistControl::Data>& artist, DateTime now) {
  if (!artist) return;
  auto type = ArtistTypeControl::Find(artist->ArtistType());
  if (type && type->ViewType() == ArtistViewType::UNEXPOSE) return;
  if (!artist->BonusBirthdayUse()) {
    all.IsSuffixPosition = false;
    return;
  }
  if (artist->BirthdayAnniversaryDate(now, artist->BonusBirthday()) == DateNone) return;
  all.Birthdays.push_back(artist);
  all.BirthdayBonus += GameControl::BirthdayBonusValue;
  all.BirthdayRhythmPoint += GameControl::BirthdayBonusRhythmPoint;
}

}  // namespace

Song::Song(Shared<MusicData> row)
    : model(std::move(row)),
      Group(GroupControl::Find(model->group)),
      AlbumColorBg(ReadableColor(model->albumBgColor, {0, 0, 0, 255}, "song", Code())),
      AlbumColorFont(ReadableColor(model->albumFontColor, {255, 255, 255, 255}, "song", Code())) {}

std::string Song::MusicName() const { return LocaleControl::GetString(model->localeName); }
std::string Song::DisplayGroupName() const { return LocaleControl::GetString(model->localeDisplayGroupName); }
std::string Song::AlbumName() const { return model->albumName ? LocaleControl::GetString(*model->albumName) : ""; }
std::vector<std::string> Song::MusicType() const { return Parts(model->musicType); }

const std::vector<std::string>& Song::Composers() const {
  if (!composers_) composers_ = Parts(Composer());
  return *composers_;
}
bool Song::IsContainsComposer(std::string_view name) const {
  return !name.empty() && std::ranges::count(Composers(), name) > 0;
}

Shared<Song> Song::Link() const { return MusicControl::GetData(LinkCode().value_or(-1)); }
Shared<Song> Song::PriorMusic() const { return MusicControl::GetData(PriorMusicCode()); }
bool Song::IsAchievement() const { return RecordControl::IsAchievement(Code()); }

// --- Files

Song::Path Song::MakePath(File file) const {
  using namespace AssetControl;
  auto orNone = [](const std::string& url, std::string filePath) {
    return url.empty() ? nullptr : ToFile(url, std::move(filePath));
  };
  auto picture = [this](const std::string& url, const std::string& folder) {
    return AssetPathControl::ToImagePath(url, folder, std::to_string(Code()));
  };
  switch (file) {
    case Image:
      return picture(model->image, AssetPathControl::PATH_FOLDER_IMAGE_MUSIC);
    case Album:
      return picture(model->album, AssetPathControl::PATH_FOLDER_IMAGE_ALBUM);
    case Sound:
      return ToFile(model->sound, MakeSoundFilePath(Code()));
    case Preview:
      return orNone(model->previewSound, MakeSoundPreviewFilePath(Code()));
    case SeqEasy:
      return orNone(model->seqEasy, MakeSeqEasyFilePath(Code()));
    case SeqNormal:
      return orNone(model->seqNormal, MakeSeqNormalFilePath(Code()));
    case SeqHard:
      return orNone(model->seqHard, MakeSeqHardFilePath(Code()));
    case SeqBattle:
      return ToFile(model->seqMusicBattle, MakeSeqMusicBattleFilePath(Code()));
  }
  return nullptr;
}

const Song::Path& Song::PathOf(File file) const {
  auto& path = files_[file];
  if (!path) path = MakePath(file);
  return *path;
}

const Song::Path& Song::ImagePath() const { return PathOf(Image); }
const Song::Path& Song::AlbumImagePath() const { return PathOf(Album); }
const Song::Path& Song::SoundDownloadPath() const { return PathOf(Sound); }
const Song::Path& Song::SoundPreviewDownloadPath() const { return PathOf(Preview); }
const Song::Path& Song::SeqDownloadPathMusicBattle() const { return PathOf(SeqBattle); }
const Song::Path& Song::SeqDownloadPath(Difficult difficult) const {
  static const Path none;
  bool exists = difficult >= Difficult::EASY && difficult <= Difficult::HARD;
  return exists ? PathOf(File(SeqEasy + int(difficult))) : none;
}

bool Song::IsInstalled_Image() const { return HasAll({Image}, false); }
bool Song::IsInstalled_Sound() const { return HasAll({Sound}, false); }
bool Song::IsInstalled_SeqMusicBattle() const { return HasAll({SeqBattle}, false); }
bool Song::IsInstalledAll() const { return HasAll({Image, Sound, SeqEasy, SeqNormal, SeqHard}, false); }
bool Song::IsInstalledMusicBattle() const { return HasAll({Image, Sound, SeqBattle}, false); }
bool Song::IsMusicBattleInstalled() const { return HasAll({Image, Sound, SeqBattle}, true); }
bool Song::IsInstalled(Difficult difficult) const {
  bool exists = difficult >= Difficult::EASY && difficult <= Difficult::HARD;
  return exists ? HasAll({Image, Sound, File(SeqEasy + int(difficult))}, true) : HasAll({Image, Sound}, true);
}

bool Song::HasAll(std::initializer_list<File> files, bool isLogged) const {
  constexpr std::string_view names[] = {"IMAGE", "ALBUM", "SOUND", "PREVIEW", "EASY", "NORMAL", "HARD", "MusicBattle"};
  for (auto file : files) {
    auto& path = PathOf(file);
    if (IsInstalledFile(path)) continue;
    if (isLogged)
      DebugX::LogWarning("RESOURCE_NOT_FOUND:{0}:{1}, NEED:{2}", names[file], Code(), path ? path->ToString() : "");
    return false;
  }
  return true;
}

// --- Anniversaries

const Anniversary& Song::CheckAnniversary() const { return CheckAnniversary(TimeControl::CurrentTime()); }

double Song::TimeAnniversaryBonusValue() const {
  bool isPlaying = GameControl::CurrentGameStartTime != DateNone;
  return CheckAnniversary(isPlaying ? GameControl::CurrentGameStartTime : TimeControl::CurrentTime()).BonusValue();
}

const Anniversary& Song::CheckAnniversary(DateTime now) const {
  if (now.Date() == anniversaryUpdateTime_.Date()) return anniversary_;
  anniversaryUpdateTime_ = now;
  anniversary_ = {};
  if (model->releaseDate) {
    auto release = TimeExtension::MsToDateTime(ReleaseDate());
    anniversary_.ReleaseDate = AnniversaryInForce(release, now, GameControl::ReleaseBonusDays);
  }
  if (anniversary_.IsReleaseBonus()) {
    anniversary_.ReleaseBonus = GameControl::ReleaseBonusValue;
    anniversary_.ReleaseRhythmPoint = GameControl::ReleaseBonusRhythmPoint;
  }
  for (auto code : Singers(*model)) AddBirthday(anniversary_, ArtistControl::Find(code), now);
  return anniversary_;
}

std::string Song::AnniversaryPeriod() const {
  return PeriodAround(CheckAnniversary().ReleaseDate, GameControl::ReleaseBonusDays);
}
