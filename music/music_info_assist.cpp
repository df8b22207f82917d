#include "music/music_info_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/event_bus.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "music/install_music_assist.h"
#include "music/music_content_view_assist.h"
#include "music/music_contents_mission_control.h"
#include "music/music_control.h"
#include "music/screens/music_info_mission_desc_popup.h"
#include "music/screens/music_info_old_popup.h"
#include "music/screens/music_info_popup.h"
#include "net/response_code.h"
#include "wallet/user_statistics.h"

namespace {

using Content = Shared<MusicContentsDataControl::Data>;
using Events = BroadcastTunnel<std::string, NoArgs>;

// --- What a touched content leads to. The song's popup is out of sight meanwhile.

// True: the player follows the way to the mission.
Task ShowMission(Content content, bool& isFollowed) {
  auto mission = MusicContentsMissionControl::Find(content->Code());
  int32_t progress = mission ? mission->progress : 0, target = content->MissionValue();
  auto grouped = [](int32_t number) { return StringExtension::ToCommaSeparatedStringI(number, 3); };

  auto params = std::make_shared<MusicInfoMissionDescPopup::Params>();
  params->title = T(186000002);
  params->btnOkText = T(186000003);
  params->messageList = {content->MissionDesc(), target > 0 ? grouped(progress) + "/" + grouped(target) : "",
                         T(186000005)};
  params->gaugeValue = target > 0 ? std::clamp(float(progress) / float(target), 0.f, 1.f) : 0;
  Ref<Popup> popup;
  params->missionShortCut = [&] {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    if (content->model->uri.empty()) return;
    isFollowed = true;
    popup->Close();
  };
  co_await answered([&](auto done) {
    popup = ViewControl::OpenPopup("Custom/Popup_MusicInfo_MissionDesc", params, ViewControl::Telling(done));
  });
}

Task Unlock(Content content) {
  LoadingIndicator::Active();
  int32_t result = co_await answered<int32_t>(
      [&](auto done) { UserControl::UnlockUserMusicContents(content->Code(), int16_t(content->Type()), done); });
  LoadingIndicator::Complete();
  if (result != ResponseCode::OK) co_return;
  auto params = std::make_shared<PopupParams>();
  params->title = T(186000002);
  params->message = T(186000006);
  params->btnOkText = T(186000003);
  co_await answered<bool>([&](auto done) { ViewControl::OpenNoticePopup(params, done); });
}

Task View(Content content) {
  if (co_await answered<bool>([&](auto done) { InstallMusicContentAssist::Open(content->Code(), done); }))
    co_await answered([&](auto done) { MusicInfoContentViewAssist::Open(content->Code(), done); });
}

Task OnSlot(Ref<MusicInfoPopup> popup, Content content) {
  using enum MusicContentInfo::Status;
  bool isFollowed = false;
  popup->HidePopupBase();
  switch (content->Status()) {
    case NotHave:
      co_await ShowMission(content, isFollowed);
      break;
    case Receivable:
      co_await Unlock(content);
      break;
    case Have:
      co_await View(content);
  }
  if (isFollowed) {
    auto uri = content->model->uri;
    popup->Close();
    UriExecuteControl::OpenUri(uri);
    co_return;
  }
  popup->ShowPopupBase();
  popup->ShowContents();
}

// --- The popup

// What complete missions give is taken first, and the player's contents are looked up anew.
Task Open(Shared<Song> song, std::function<void()> closed) {
  int32_t screen = SceneControl::Generation();
  LoadingIndicator::Active();
  if (co_await answered<int32_t>(&MusicContentsMissionControl::CheckActiveRewardMission) == ResponseCode::OK)
    co_await answered<int32_t>([](auto done) { UserControl::GetUserMusicContentsStatus(done); });
  LoadingIndicator::Complete();
  if (screen != SceneControl::Generation()) co_return;  // the player has gone on

  auto params = std::make_shared<MusicInfoPopup::Params>();
  params->title = T(186000001);
  params->btnOkText = T(186000003);
  params->song = song;
  auto refresh = std::make_shared<Action>();
  auto onClosed = ViewControl::Telling([=] {
    Events::Remove(EventKeys::MusicContent, *refresh);
    if (closed) closed();
  });
  auto popup = ViewControl::OpenPopup("Custom/Popup_MusicInfo", params, onClosed).as<MusicInfoPopup>();
  if (!popup) co_return;
  *refresh = {popup.get(), &MusicInfoPopup::ShowContents};
  Events::Add(EventKeys::MusicContent, *refresh);
  popup->BindEvent(MusicInfoPopup::EVENT::Slot, [popup](int32_t, const Value& code) {
    auto content = MusicContentsDataControl::Find(int16_t(std::get<int64_t>(code)));
    if (content && UserControl::GetMusicContentInfo(content->Code()))  // else the server doesn't know of it
      popup->startTask(OnSlot(popup, content));
  });
}

}  // namespace

void MusicInfoAssist::Open(int16_t musicCode, std::function<void()> closed) {
  CoroutineTaskManager::AddTask(::Open(MusicControl::GetData(musicCode), closed));
}

void MusicInfoOldAssist::Open(int16_t musicCode, std::function<void()> closed) {
  auto params = std::make_shared<MusicInfoOldPopup::Params>();
  if (auto texts = LocalePopupControl::Find(2051)) {
    params->title = texts->Title();
    params->btnOkText = texts->GetButton(0);
  }
  params->song = MusicControl::GetData(musicCode);
  ViewControl::OpenPopup("Custom/Popup_MusicInfo_Old", params, ViewControl::Telling(closed));
}
