#include "music/music_content_view_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/stored/housekeeping.h"
#include "device/audio/bgm_player.h"
#include "device/audio/music_fade.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "foundation/task_util.h"
#include "music/music_contents_data_control.h"
#include "music/screens/music_content_view_popup.h"

namespace {

std::optional<TaskHandle> music;

void TellPreview(bool isHeard) { BroadcastTunnel<std::string, bool>::Notify(EventKeys::MusicContentPreview, isHeard); }

Task EndVideo() {
  co_await RaiseMusic();
  TellPreview(true);
}

// The music is low while a video plays, and comes back slowly.
void OnVideo(bool isPlaying) {
  CoroutineTaskManager::RemoveTask(std::exchange(music, {}));
  if (!isPlaying) {
    music = CoroutineTaskManager::AddTask(EndVideo());
    return;
  }
  BgmPlayer::SetVolume(BgmPlayer::BgmSound_begin_volume);
  TellPreview(false);
}

Task Show(Shared<DownloadPath> file, bool isVideo, std::function<void()> closed) {
  auto params = std::make_shared<MusicInfoContentViewPopup::Params>();
  if (isVideo) {
    LoadingIndicator::ActiveWithSmooth();
    params->videoPath = co_await OnWorker([file] { return AssetControl::PlayableCopyOf(*file); });
    LoadingIndicator::Complete();
    if (params->videoPath.empty()) co_return closed();
  } else {
    params->photoPath = file;
  }
  params->onVideo = &OnVideo;
  ViewControl::OpenPopup("Custom/Popup_MusicInfo_ContentView", params, ViewControl::Telling([closed] {
                           AssetControl::DeleteFileVideo(AssetControl::PATH_FOLDER_VIDEO_MUSICCONTENT);
                           closed();
                         }));
}

}  // namespace

void MusicInfoContentViewAssist::Open(int16_t musicContentCode, std::function<void()> closed) {
  auto content = MusicContentsDataControl::Find(musicContentCode);
  if (!content || !content->ContentResource) {
    DebugX::LogError("Code {0}에 대한 MusicContentsData가 없습니다.", musicContentCode);
    return closed();
  }
  bool isVideo = content->Type() == MusicContentInfo::Type::Video;
  CoroutineTaskManager::AddTask(Show(content->ContentResource, isVideo, std::move(closed)));
}
