#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/popups/popup.h"
#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "ar/ar_control.h"
#include "ar/install_ar_content_assist.h"
#include "content/extra_resources.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "device/audio/voice_control.h"
#include "device/platform/platform.h"
#include "events/hub/event_management_assist.h"
#include "events/hub/event_management_control.h"
#include "events/missions/mission_assist.h"
#include "foundation/event_bus.h"
#include "foundation/log.h"
#include "foundation/signal.h"
#include "foundation/string.h"
#include "leagues/vimbrel/star_league_reward_assist.h"
#include "leagues/weekly/league_reward_info_assist.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "lobby/news/event_banners_assist.h"
#include "lobby/news/news_control.h"
#include "lobby/screens/lobby_scene.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "store/store_assist.h"
#include "wallet/mail/message_assist.h"
#include "wallet/mail/message_control.h"
#include "wallet/user_control.h"

// Where the buttons of the lobby lead.

using namespace std::chrono_literals;

namespace {

using Bus = BroadcastTunnel<std::string, NoArgs>;

// The scene looks through the camera.
Task OpenAR() {
  bool isThere = co_await answered<bool>(
      [](auto done) { InstallARContentAssist::Open(true, ExtraResourceControl::GetKORRIMOAllFiles(), done); });
  if (isThere) isThere = co_await answered<bool>(&ARControl::CheckDownLoad);
  if (!isThere) co_return;
  constexpr std::string_view camera = "CAMERA";
  using PermissionsManager::PermissionAnswer;
  auto answer = PermissionsManager::IsPermissionGranted(camera) ? PermissionAnswer::Granted
                                                                : co_await answered<PermissionAnswer>([&](auto done) {
                                                                    PermissionsManager::RequestPermission(camera, done);
                                                                  });
  if (answer == PermissionAnswer::Granted) co_return SceneControl::OpenScene(SCENE_TYPE::AR);
  if (answer != PermissionAnswer::Denied) co_return;
  auto params = std::make_shared<PopupParams>();
  params->icon = T(120803000);
  params->title = T(120803001);
  params->message = T(120803002);
  params->btnOkText = T(120803003);
  params->foremost = params->backBtnIsOk = true;
  ViewControl::OpenNoticePopup(params);
}

Task CloseBubbleWithVoice(Ref<LobbyMemberView> member, Shared<CancellableSignal> signal) {
  co_await until([signal] { return CancellableSignal::IsCanceled(signal) || !VoiceControl::isVoicePlaying; });
  member->OnMemberEnd();
}

}  // namespace

void LobbyScene::BindButtons(bool isBinding) {
  using HUB = LobbyView::EVENT;
  struct {
    HUB event;
    void (LobbyScene::*react)();
    bool isSilent = false;  // it sounds by itself, or not at all
  } static constexpr buttons[] = {
      {HUB::Ready, &LobbyScene::OnReady, true},
      {HUB::Inventory, &LobbyScene::OnInventory},
      {HUB::Mission, &LobbyScene::OnMission},
      {HUB::Store, &LobbyScene::OnStore},
      {HUB::Message, &LobbyScene::OnMessage},
      {HUB::MissionEvent, &LobbyScene::OnMissionEvent},
      {HUB::StarLeagueInfo, &LobbyScene::OnStarLeagueInfo},
      {HUB::StarRewardInfo, &LobbyScene::OnStarRewardInfo},
      {HUB::WeeklyRewardInfo, &LobbyScene::OnWeeklyRewardInfo},
      {HUB::MyLobbyBgStoreOpen, &LobbyScene::MyLobbyBgStore, true},
      {HUB::MyLobbyEffect, &LobbyScene::MyLobbyAnimationStart},
      {HUB::LeftMenu, &LobbyScene::OnLeftMenu},
      {HUB::RightMenu, &LobbyScene::OnRightMenu},
      {HUB::MyCollection, &LobbyScene::OnMyCollection},
  };
  auto bind = [isBinding](View& view, auto event, std::function<void(const Value&)> react) {
    if (!isBinding) return void(view.RemoveEvent(event));
    view.BindEvent(event, [react](int32_t, const Value& value) { react(value); });
  };
  for (auto& button : buttons)
    bind(*sceneView, button.event, [this, &button](auto&) {
      if (!button.isSilent) PlaySelectSound();
      (this->*button.react)();
    });
  bind(*sceneView->newsView, LobbyNewsView::EVENT::Item, [this](auto& cell) { OnNewsItem(cell); });
  bind(*sceneView->memberView, LobbyMemberView::EVENT::Member, [this](auto&) { OnMember(); });
  auto& overlay = *sceneView->myLobbyView;
  bind(overlay, LobbyMyLobbyView::EVENT::AR, [this](auto&) { OnAR(); });
  bind(overlay, LobbyMyLobbyView::EVENT::Event, [](auto&) {
    PlaySelectSound();
    EventBannersAssist::Open([] {});
  });
}

// --- Other scenes

void LobbyScene::OnReady() {
  if (VoiceControl::IsVoiceUse(VoiceType::Lobby_Ready))
    VoiceControl::PlayVoice(VoiceType::Lobby_Ready);
  else
    PlaySelectSound();
  LoadingIndicator::Active();
  MyLobbyCloseSetting();
  SetStateOpenScene(GameControl::IsVimbrelLeague() ? SCENE_TYPE::SelectMusicStar : SCENE_TYPE::SelectMusic);
}

void LobbyScene::OnInventory() {
  LoadingIndicator::Active();
  MyLobbyCloseSetting();
  SetStateOpenScene(SCENE_TYPE::Inventory);
}

void LobbyScene::OnMyCollection() {
  ViewControl::OpenMyCollectionPopupOrCardBookScene([] {}, [] {});
}

void LobbyScene::OnAR() { Run(OpenAR()); }

// --- Popups

void LobbyScene::OnMission() {
  MissionAssist::Open([](bool) { Bus::Notify(EventKeys::MissionNewMark); }, MissionPopup::TAP::Daily);
}
void LobbyScene::OnStore() { StoreAssist::Open(StorePopup::TYPE::NewBanner); }
void LobbyScene::OnMessage() {
  MessageAssist::Open(ViewControl::Telling([] {
    MarkMailRead();
    Bus::Notify(EventKeys::EventRefresh);
  }));
}
void LobbyScene::MarkMailRead() {
  MessageControl::SetIsNewMark(false);
  Bus::Notify(EventKeys::LobbyMessage);
}
void LobbyScene::OnMissionEvent() {
  if (!EventManagementControl::IsEvent()) return OnRefreshEventButton();
  EventManagementAssist::Open([](bool) { Bus::Notify(EventKeys::EventRefresh); }, false);
}

void LobbyScene::WithViewHidden(const std::function<void(std::function<void()> closed)>& open) {
  sceneView->Hide();
  open([view = sceneView] {
    if (view) view->Show();
  });
}
void LobbyScene::OnStarLeagueInfo() {
  WithViewHidden([](auto closed) {
    auto params = std::make_shared<PopupParams>();
    params->icon = T(21700034);
    params->title = T(21700040);
    params->message = T(21700041);
    params->btnOkText = T(21700042);
    ViewControl::OpenNoticePopup(params, [closed](bool) { closed(); });
  });
}
void LobbyScene::OnStarRewardInfo() { WithViewHidden(&StarLeagueRewardAssist::Open); }
void LobbyScene::OnWeeklyRewardInfo() { WithViewHidden(&LeagueRewardInfoAssist::Open); }

// --- News

void LobbyScene::OnNewsItem(const Value& tapped) {
  auto cell = convert<Ref<Object>>(tapped);
  if (IsLocked() || !cell) return;
  PlaySelectSound();
  auto& list = NewsControl::LobbyDisplayList();
  auto index = StringExtension::TryParse<size_t>(cell->name);
  if (!index || *index >= list.size()) return DebugX::LogError("{0} is no page of the news", cell->path());

  auto news = list[*index];
  if (news->IsDisplayed(TimeControl::CurrentTime())) {
    using NOTICE = UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
    return UriExecuteControl::OpenUri(news->LinkToOpen(), news->External(), {}, [view = sceneView](NOTICE notice) {
      if (view) notice == NOTICE::CLOSE ? view->Show() : view->Hide();
    });
  }
  // Its time is over, so others have changed, too.
  LoadingIndicator::Active();
  NewsControl::LastTime = NewsControl::LastTime - 24h;
  NewsControl::GetNewsData([](int32_t) {
    LoadingIndicator::Complete();
    Bus::Notify(EventKeys::NewsUpdate);
  });
}

// --- The artist

void LobbyScene::OnMember() {
  if (!BgmPlayer::IsEffectSound) return;
  auto signal = std::make_shared<CancellableSignal>([view = sceneView] { return !view || Popup::IsShown(); });
  if (VoiceControl::IsVoiceUse(VoiceType::voiceLobbyTouch)) VoiceControl::PlayVoice(VoiceType::voiceLobbyTouch, signal);
  if (VoiceControl::CurrentPlaySoundID == -1) return;
  Run(CloseBubbleWithVoice(sceneView->memberView, signal));
}

// --- The menus and the overlay

void LobbyScene::OnLeftMenu() {
  bool isOpen = UserControl::IsLobbyLeftMenuOpen();
  sceneView->OnLeftMenu(isOpen);
  UserControl::SetLobbyLeftMenu(!isOpen);
}
void LobbyScene::OnRightMenu() {
  bool isOpen = UserControl::IsLobbyRightMenuOpen();
  sceneView->OnRightMenu(isOpen);
  UserControl::SetLobbyRightMenu(!isOpen);
}

void LobbyScene::OnMyLobbyView(std::function<void()> opened) {
  sceneView->MyLobbyObj()->setActive(true);
  MyLobbyAssist::Open(sceneView->myLobbyView, GameControl::MyLobbyNewMark,
                      [this, opened](MyLobbyAssist::RESULT result) {
                        GameControl::MyLobbyViewType = 1;
                        if (result == MyLobbyAssist::RESULT::SUCCESS) {
                          ShowMyLobby();
                          SetReadyBtn();
                        }
                        opened();
                      });
}
// By a link.
void LobbyScene::MyLobbyBgStore() { Run(OpenBgStore()); }
Task LobbyScene::OpenBgStore() {
  auto open = [view = sceneView->myLobbyView] { view->OnBannersBgStore(); };
  if (!MyLobbyAssist::IsOpen()) co_return OnMyLobbyView(open);
  while (MyLobbyAssist::IsStarting()) co_await nextFrame();
  if (MyLobbyAssist::IsOpen()) open();
}

// A curtain hides the moment in which the overlay comes or goes.
void LobbyScene::MyLobbyAnimationStart() {
  if (!sceneView->myLobbyAnim->object()->activeSelf()) Run(ToggleMyLobby());
}
Task LobbyScene::ToggleMyLobby() {
  auto curtain = sceneView->myLobbyAnim;
  curtain->object()->setActive(true);
  EngineExtension::ForcePlay(curtain, true);
  co_await seconds(curtain->clip ? curtain->clip->length / 2 : 1);
  if (MyLobbyAssist::IsOpen()) {
    MyLobbyAssist::Close();
    sceneView->MyLobbyObj()->setActive(false);
  } else {
    OnMyLobbyView([] {});
  }
  co_await until([curtain] { return !curtain->isPlaying(); });
  curtain->object()->setActive(false);
}

void LobbyScene::ShowMyLobby() { sceneView->myLobbyView->Show(); }

void LobbyScene::MyLobbyCloseSetting() {
  GameControl::MyLobbyViewType = sceneView->MyLobbyObj()->activeSelf();
  MyLobbyAssist::Close();
}
