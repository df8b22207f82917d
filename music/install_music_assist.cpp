#include "music/install_music_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/install_flow.h"
#include "app/popups/notices/network.h"
#include "app/scenes/scene_control.h"
#include "app/texts/loading_tips.h"
#include "content/stored/housekeeping.h"
#include "content/stored/version_index.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "music/music_contents_data_control.h"
#include "net/network_control.h"
#include "stage/game_control.h"

namespace {

using Music = Shared<MusicControl::Data>;

std::vector<Shared<DownloadPath>> FilesOf(const Song& song) {
  return {song.ImagePath(), song.SoundDownloadPath(), song.SeqDownloadPathEasy(), song.SeqDownloadPathNormal(),
          song.SeqDownloadPathHard()};
}

// What was used lately isn't cleared away.
void MarkAsUsed(const Song& song) try {
  for (auto& path : {song.ImagePath(), song.SoundDownloadPath()})
    AssetControl::SetLastWriteTime(path->FilePath(), engine::Time::unixMs());
} catch (const std::exception& error) {
  DebugX::LogWarning("song {0} can't be marked as used: {1}", song.Code(), error);
}

void Ask(const Song& song, int64_t bytes, Installation::Answer answer) {
  auto params = std::make_shared<DownloadConfirmPopup::Params>();
  params->type = DownloadConfirmPopup::TYPE::Music;
  params->albumPath = song.AlbumImagePath();
  params->groupName = song.DisplayGroupName();
  params->musicName = song.MusicName();
  params->bgColor = song.AlbumColorBg;
  params->nameColor = song.AlbumColorFont;
  params->tipDelayTime = 0.1f;
  params->tipDisplayTerm = ViewControl::LoadingTipTerm();
  params->delegateTipMessage = [] { return ViewControl::GetLoadingTip(); };
  AskForSize(params, bytes, std::move(answer));
}

Installation InstallationOf(const Music& song) {
  auto installation = ::InstallationOf(FilesOf(*song), [song](auto onProgress) {
    return AssetControl::DownloadMusic(InstallMusicAssist::FilesOf(*song), onProgress);
  });
  installation.ask = [song](int64_t bytes, auto answer) { Ask(*song, bytes, answer); };
  return installation;
}

}  // namespace

AssetControl::MusicFiles InstallMusicAssist::FilesOf(const Song& song) {
  return {.image = song.ImagePath(),
          .sound = song.SoundDownloadPath(),
          .seqEasy = song.SeqDownloadPathEasy(),
          .seqNormal = song.SeqDownloadPathNormal(),
          .seqHard = song.SeqDownloadPathHard(),
          .seqMusicBattle = nullptr};
}

void InstallMusicAssist::Open(std::function<void(bool)> answer) {
  auto song = GameControl::SelectedMusic();
  if (!song) return answer(false);
  if (song->IsInstalledAll()) {
    MarkAsUsed(*song);
    return answer(true);
  }
  WaitForNetwork([=](bool isConnected) {
    if (!isConnected) return answer(false);
    if (NetworkControl::CheckDownloadable()) return answer(true);  // the song is fetched anew before each play
    CoroutineTaskManager::AddTask(Install(InstallationOf(song), answer));
  });
}

void InstallMusicAssist::FetchStreamed(std::function<void(bool)> answer) {
  auto song = GameControl::SelectedMusic();
  if (!song || !NetworkControl::CheckDownloadable()) return answer(true);
  LoadingIndicator::Active();
  AssetControl::DownloadMusic(FilesOf(*song), [answer, asked = SceneControl::Generation()](auto& progress) {
    if (!progress.isDone) return;
    bool isHere = asked == SceneControl::Generation();  // else a link has led elsewhere meanwhile
    if (progress.isFailed && isHere)
      SceneControl::OpenScene(SCENE_TYPE::Lobby, [] {
        ViewControl::OpenDownloadFailedPopup(ViewControl::Telling(&LoadingIndicator::Complete));
      });
    else
      LoadingIndicator::Complete();
    answer(isHere && !progress.isFailed);
  });
}

void InstallMusicContentAssist::Open(int16_t contentCode, std::function<void(bool)> answer) {
  auto content = MusicContentsDataControl::Find(contentCode);
  if (!content || !content->ContentResource) {
    DebugX::LogError("Code {0}에 대한 MusicContentsData가 없습니다.", contentCode);
    return answer(false);
  }
  auto path = content->ContentResource;
  if (WWWFile::DownloadPathExists(path)) return answer(true);
  Installation installation{
      .files = {path},
      .ask = AskForSize(1),
      .download = [path](auto onProgress) { return AssetControl::DownloadMusicContent(path, onProgress); },
      .running = {0, 186000007, 0, 186000003, 186000009},
      .finished = {0, 186000011, 0, 186000003, 186000009},
      .nextTip = [] { return ViewControl::GetLoadingTip(); }
  };
  WaitForNetwork([=](bool isConnected) {
    if (!isConnected) return answer(false);
    CoroutineTaskManager::AddTask(Install(installation, answer));
  });
}
