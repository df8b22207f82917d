#include "music/music_content_view_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/housekeeping.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/music_fade.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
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

}  // namespace

void MusicInfoContentViewAssist::Open(int16_t musicContentCode, std::function<void()> closed) {
  auto content = MusicContentsDataControl::Find(musicContentCode);
  if (!content || !content->ContentResource) {
    DebugX::LogError("Code {0}에 대한 MusicContentsData가 없습니다.", musicContentCode);
    return closed();
  }
  auto params = std::make_shared<MusicInfoContentViewPopup::Params>();
  if (content->Type() == MusicContentInfo::Type::Video) {
    params->videoPath = AssetControl::PlayableCopyOf(*content->ContentResource);
    if (params->videoPath.empty()) return closed();
  } else {
    params->photoPath = content->ContentResource;
  }
  params->onVideo = &OnVideo;
  ViewControl::OpenPopup("Custom/Popup_MusicInfo_ContentView", params, ViewControl::Telling([closed] {
                           AssetControl::DeleteFileVideo(AssetControl::PATH_FOLDER_VIDEO_MUSICCONTENT);
                           closed();
                         }));
}
