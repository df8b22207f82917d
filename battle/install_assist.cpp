#include "battle/install_assist.h"

#include "app/popups/install_flow.h"
#include "app/texts/locale.h"
#include "battle/music_battle_control.h"
#include "battle/screens/download_popup.h"
#include "content/start/url_sizes.h"
#include "foundation/task_manager.h"
#include "music/music_control.h"
#include "net/network_control.h"

namespace {

using Answer = std::function<void(bool)>;
using Songs = std::vector<Shared<Song>>;

Songs SongsOfSeason() {
  Songs songs;
  auto& data = MusicBattleControl::MusicBattleCurrentData();
  if (!data || !data->SeasonData) return songs;
  for (int16_t code : data->SeasonData->Musics())
    if (auto song = MusicControl::GetData(code)) songs.push_back(song);
  return songs;
}
Songs Missing() {
  auto songs = SongsOfSeason();
  std::erase_if(songs, [](auto& song) { return song->IsInstalledMusicBattle(); });
  return songs;
}

std::vector<Shared<DownloadPath>> MissingFiles(const Songs& songs) {
  std::vector<Shared<DownloadPath>> files;
  for (auto& song : songs) {
    if (!song->IsInstalled_Image()) files.push_back(song->ImagePath());
    if (!song->IsInstalled_Sound()) files.push_back(song->SoundDownloadPath());
    if (!song->IsInstalled_SeqMusicBattle()) files.push_back(song->SeqDownloadPathMusicBattle());
  }
  return files;
}

AssetControl::MusicFiles FilesOf(const Song& song) {
  return {.image = song.ImagePath(),
          .sound = song.SoundDownloadPath(),
          .seqEasy = nullptr,
          .seqNormal = nullptr,
          .seqHard = nullptr,
          .seqMusicBattle = song.SeqDownloadPathMusicBattle()};
}
std::vector<AssetControl::MusicFiles> FilesOf(const Songs& songs) {
  std::vector<AssetControl::MusicFiles> files;
  for (auto& song : songs) files.push_back(FilesOf(*song));
  return files;
}

// After a failure less may be missing than before.
void Ask(Answer answer) {
  constexpr double megabyte = 1 << 20;
  auto songs = Missing();
  auto params = std::make_shared<MusicBattleDownloadPopup::Params>();
  if (auto texts = LocalePopupControl::Find(2210)) {
    params->title = texts->Title();
    params->btnOkText = texts->GetButton(0);
    params->btnCancelText = texts->GetButton(1);
  }
  for (auto& song : songs)
    params->musicParams.push_back({song->AlbumImagePath(), song->DisplayGroupName(), song->MusicName()});
  auto bytes = double(URLsControl::CalcFileSize(MissingFiles(songs)));
  params->downloadSize = Text::Format(T(185000502), Text::Format("{0:F1}", bytes / megabyte));
  params->tip = T(185000503);
  ViewControl::OpenPopup("Custom/Popup_MusicBattle_Download", params, ViewControl::TellingIsOk(answer));
}

Installation InstallationOfSeason() {
  return {
      .files = MissingFiles(Missing()),
      .ask = [](int64_t, auto answer) { Ask(answer); },
      .download = [](auto onProgress) { return AssetControl::DownloadMusicBattle(FilesOf(Missing()), onProgress); },
      .running = {120701001, 120702001, 0, 120804001, 120704001},
      .finished = {120801001, 120802001, 0, 120804001, 120704001},
      .nextTip = [] { return T(185000503); }
  };
}

}  // namespace

std::vector<AssetControl::MusicFiles> InstallMusicBattleAssist::FilesOfSeason() { return FilesOf(SongsOfSeason()); }

void InstallMusicBattleAssist::Open(Answer answer) {
  if (SongsOfSeason().empty()) return answer(false);
  if (Missing().empty()) return answer(true);
  WaitForNetwork([answer](bool isConnected) {
    if (!isConnected) return answer(false);
    if (NetworkControl::CheckDownloadable()) return answer(true);
    CoroutineTaskManager::AddTask(Install(InstallationOfSeason(), answer));
  });
}
