/*
 * Connects the top bar to the rest of the game. Broadcast events, and the bar's own request for
 * all values, make the Refresh methods read the ports and hand the numbers to TopView, while
 * touches on the bar open popups. Open binds and subscribes, Close undoes both, and isOpened_
 * keeps the two paired. UpdateScene is the second way in: it looks up which movie and bar belong
 * to a scene and applies them. No value is stored here, so a refresh shows what the ports say at
 * that moment. topView may be null; BindButtons relies on Open having checked it.
 */
#include "app/top_bar/top_view_control.h"

#include "app/background/background_image.h"
#include "app/background/video_control.h"
#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "app/popups/view_control.h"
#include "app/ports/device.h"
#include "app/ports/events.h"
#include "app/ports/leagues.h"
#include "app/ports/lobby.h"
#include "app/ports/login.h"
#include "app/ports/settings.h"
#include "app/ports/stage.h"
#include "app/ports/store.h"
#include "app/ports/wallet.h"
#include "app/scenes/scene_control.h"
#include "app/scenes/scene_view.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/start/asset_control.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "net/client.h"
#include "net/time_control.h"
#include "ui/ports.h"
#include "ui/screen/two_d_system.h"

COMPONENT(TopViewControl)

using Bus = BroadcastTunnel<std::string, NoArgs>;

// While the reference tests false, the search under "Game" is repeated, so a call that comes too
// early gets null and a later one can still succeed. The view is looked up only when the component
// had to be added here; a component that was already there keeps the topView it has.
Ref<TopViewControl> TopViewControl::Instance() {
  static Ref<TopViewControl> instance;
  if (instance) return instance;
  auto game = Object::findRoot("Game");
  if (!game) return {};
  instance = game->get<TopViewControl>();
  if (!instance) {
    instance = game->add<TopViewControl>();
    instance->topView = EngineExtension::FindComponent<TopView>(game, "ForegroundSystemCanvas/Layout/TopView");
  }
  return instance;
}

// Close comes first so that a second Open does not subscribe the same handlers twice.
void TopViewControl::Open() {
  Close();
  isOpened_ = true;
  if (topView) {
    BindButtons();
    topView->SetLeagueActive();
    SetSwitchPay(0);
  }
  Listen(true);
  Popup::CloseSound = AssetControl::SOUND_CLOSE;
  Popup::CancelSound = AssetControl::SOUND_CANCEL;
  Popup::DecideSound = AssetControl::SOUND_DECIDE;
  Popup::SelectSound = AssetControl::SOUND_SELECT;
  _2DSystem::Resize(0, 0);
  ViewControl::InnerOpen();
}

void TopViewControl::Close() {
  // Reads and clears the flag in one step, so a repeated Close, or the one from whenDestroyed
  // after an earlier Close, does nothing.
  if (!std::exchange(isOpened_, false)) return;
  Listen(false);
  // Relies on the EVENT values running without gaps from Info to Share. An event added after Share
  // would keep its handler, and one that was never bound is passed to RemoveEvent as well.
  if (topView)
    for (int32_t event = TopView::Info; event <= TopView::Share; ++event) topView->RemoveEvent(event);
}

// The handlers point to this object, so they have to be gone before it is.
void TopViewControl::whenDestroyed() {
  Close();
  Super::whenDestroyed();
}

// Adding and removing walk through the same table, so what was subscribed is exactly what gets
// unsubscribed. A new event needs only a new row.
void TopViewControl::Listen(bool isListening) {
  static constexpr std::pair<EventKey<NoArgs>, void (TopViewControl::*)()> handlers[] = {
      {EventKeys::Profile,       &TopViewControl::RefreshProfile      },
      {EventKeys::Nickname,      &TopViewControl::RefreshNickname     },
      {EventKeys::League,        &TopViewControl::RefreshLeague       },
      {EventKeys::Message,       &TopViewControl::CheckMessages       },
      {EventKeys::LobbyMessage,  &TopViewControl::RefreshMessageMark  },
      {EventKeys::TopViewText,   &TopViewControl::OnRefreshMoreButton },
      {EventKeys::Diamond,       &TopViewControl::RefreshDiamond      },
      {EventKeys::RhythmPoint,   &TopViewControl::RefreshRhythmPoint  },
      {EventKeys::Headphone,     &TopViewControl::RefreshHeadphone    },
      {EventKeys::QuarvCoin,     &TopViewControl::RefreshQuarvCoin    },
      {EventKeys::RemainingTime, &TopViewControl::RefreshRemainingTime},
      {EventKeys::QuarvIDReward, &TopViewControl::RefreshRewardMark   },
  };
  for (auto& [key, handler] : handlers)
    if (isListening)
      Bus::Add(key, {this, handler});
    else
      Bus::Remove(key, {this, handler});
  // This event carries a bool and does not run over Bus, so it has no place in the table.
  if (isListening)
    Popup::OnPopupShowEvents.add({this, &TopViewControl::OnPopupShow});
  else
    Popup::OnPopupShowEvents.remove({this, &TopViewControl::OnPopupShow});
}

// --- The buttons.

namespace {

void OpenStore(Ports::StoreTab tab) { Ports::StoreAssist_Open(tab, {}, {}, PaymentCategory::MAX, -1); }

void OpenGuide() {
  // With the port unfilled nobody would end the indicator, so it is not started then.
  if (Ports::GuideAssist_Open) LoadingIndicator::Active();  // the guide ends it
  Ports::GuideAssist_Open(Ports::GuideType::GamePlay, {});
}

void OpenMessages() {
  // The mark is cleared before Message is sent, because CheckMessages answers that event and would
  // switch the mark on again if it were still set. With nothing known to be new it asks the server
  // for the list instead.
  Ports::MessageAssist_Open([](bool) {
    Ports::MessageControl_SetIsNewMark(false);
    Bus::Notify(EventKeys::Message);
    Bus::Notify(EventKeys::EventRefresh);
  });
}

// Touches that do nothing but open something. They are bound through bindFlow, so on the result
// scene they leave for the lobby instead. Mic opens nothing but still plays the sound and still
// leaves the result.
constexpr std::pair<TopView::EVENT, void (*)()> flows[] = {
    {TopView::Info,         [] { Ports::InfoAssist_Open({}); }                     },
    {TopView::Diamond,      [] { OpenStore(Ports::StoreTab::Diamond); }            },
    {TopView::RhythmPoint,  [] { OpenStore(Ports::StoreTab::RhythmPoint); }        },
    {TopView::Headphone,    [] { OpenStore(Ports::StoreTab::Headphone); }          },
    {TopView::Special,      [] { OpenStore(Ports::StoreTab::Special); }            },
    {TopView::ArenaCoin,    [] { OpenStore(Ports::StoreTab::Special); }            },
    {TopView::Mic,          [] {}                                                  },
    {TopView::Help,         OpenGuide                                              },
    {TopView::Attendance,   [] { Ports::AttendanceAssist_Open(true, {}); }         },
    {TopView::UpdateNotice, [] { Ports::UpdateNoticeAssist_Open(true, false, {}); }},
    {TopView::Edit,         [] { Ports::SettingAssist_Open(true, false, {}); }     },
    {TopView::Message,      OpenMessages                                           },
};

}  // namespace

void TopViewControl::BindButtons() {
  // The sound comes before the answer. The answer is copied into the handler, since the handler
  // outlives this method.
  auto bind = [this](TopView::EVENT event, std::function<void()> answer) {
    topView->BindEvent(event, [answer](int32_t, const Value&) {
      UIPorts::PlaySound(AssetControl::SOUND_SELECT);
      answer();
    });
  };
  auto bindFlow = [&](TopView::EVENT event, std::function<void()> open) {
    // The scene is asked at the moment of the touch, not at binding, because one binding serves
    // all scenes until Close.
    bind(event, [this, open] {
      if (!QuitResuleScene()) open();
    });
  };
  for (auto& [event, open] : flows) bindFlow(event, open);
  bindFlow(TopView::Cancel, [this] { OnMoreAreaClose(); });
  // The two menus skip the result check, so opening one does not leave the result scene.
  bind(TopView::More, [this] { topView->SwitchMore(); });
  bind(TopView::PayMore, [this] { topView->SwitchPayMore(); });
  // Outside of the result scene this touch plays the sound and has no other effect.
  bind(TopView::Share, [] {
    if (SceneControl::SceneId() == SCENE_TYPE::Result) Bus::Notify(EventKeys::TopViewShare);
  });
  // Bound directly and without the sound: here the view asks for its values, nobody touched it.
  topView->BindEvent(TopView::RefreshAll, {this, &TopViewControl::RefreshAll});
}

// The result is shown once: whoever touches the bar there goes to the lobby first.
bool TopViewControl::QuitResuleScene() {
  if (SceneControl::SceneId() != SCENE_TYPE::Result) return false;
  // Without a scene instance there is nothing to leave, yet the answer stays true, so the caller
  // opens nothing on top of the result.
  if (SceneControl::SceneInstance()) Ports::ResultScene_OnLobby();
  return true;
}

void TopViewControl::OnPopupShow(bool isShown) { isShown ? SceneControl::HideScene() : SceneControl::ShowScene(); }

// --- The values.

void TopViewControl::RefreshAll(int32_t, const Value&) {
  RefreshProfile();
  RefreshNickname();
  RefreshLeague();
  RefreshDiamond();
  RefreshRhythmPoint();
  RefreshHeadphone();
  RefreshQuarvCoin();
  RefreshRemainingTime();
  RefreshRewardMark();
}

void TopViewControl::RefreshProfile() {
  if (topView) topView->RefreshProfile(ViewControl::ToProfilePath(Ports::UserControl_ProfileCode()));
}
void TopViewControl::RefreshNickname() {
  if (topView) topView->RefreshNickname();
}
void TopViewControl::RefreshLeague() {
  if (topView) topView->RefreshLeague(Ports::LeagueControl_LeagueClass(), Ports::LeagueControl_ClassName());
}
void TopViewControl::RefreshDiamond() {
  if (topView) topView->RefreshDiamond(Ports::UserControl_Diamond(), 9'999'999);
}
void TopViewControl::RefreshRhythmPoint() {
  if (topView) topView->RefreshRhythmPoint(Ports::UserControl_RhythmPoint(), 999'999'999);
}
void TopViewControl::RefreshQuarvCoin() {
  if (topView) topView->RefreshQuarvCoin(Ports::UserControl_QuarvCoin(), 9'999'999);
}
// The largest number to show and the recharge limit are separate. With a limit of 5, a count of 4
// passes true for recharging, while 5 or more passes false.
void TopViewControl::RefreshHeadphone() {
  int32_t count = Ports::UserControl_Headphone();
  if (topView) topView->RefreshHeadphone(count, 99'999, count < Ports::UserControl_MaxRechagableHeadphone());
}
void TopViewControl::RefreshRemainingTime() {
  if (topView) topView->RefreshRemainingTime(Ports::UserControl_HeadphoneRemainingTime());
}
void TopViewControl::RefreshRewardMark() {
  if (topView)
    topView->OnRefreshNewMark(Ports::LoginControl_IsQuarvAccount() && Ports::QuarvAccountControl_GetEnableReward());
}

void TopViewControl::OnRefreshMoreButton() {
  if (!topView) return;
  auto text = [](int32_t code) { return LocaleControl::GetString(code); };
  // The order is help, attendance, notice, setting, message, max. All six are strings, so the
  // compiler would not notice two that are swapped.
  topView->SetMoreButton(text(31015009), text(31015007), text(31015006), text(31015015), text(31015004),
                         text(43003034));
  topView->SetShareButtonText(text(40103729));
  RefreshHelpButton(Ports::HelpControl_IsEnableHelp());
}

// A message already known to be new sets the mark without a request. Otherwise the list is
// fetched, and RefreshMessageMark decides once it has arrived.
void TopViewControl::CheckMessages() {
  if (!topView || !Ports::MessageControl_IsOpened()) return;
  if (Ports::MessageControl_IsNewMark() || Client::isNewMessage)
    topView->SetMessageNewMark(true);
  else
    Ports::MessageControl_GetMessageList(true, [self = Ref(this)](int32_t) {
      // The answer may come after this object has gone.
      if (self) self->RefreshMessageMark();
    });
}

void TopViewControl::RefreshMessageMark() {
  if (!topView || !Ports::MessageControl_IsOpened()) return;
  // The gift counts only while the message popup is closed: with no new message and the ad
  // enabled, the mark is on before the popup opens and off while it is open. Unlike CheckMessages,
  // this method can also switch the mark off.
  bool isGiftWaiting = !Ports::MessageControl_IsOpenMessagePopup() && Ports::ADControl_IsEnabled(ADType::Message);
  topView->SetMessageNewMark(Ports::MessageControl_IsNewMark() || isGiftWaiting);
}

// --- What stands around a scene.

namespace {

// ShowBackground hides the movie for each of these first and then adds what the value asks for.
// Pauses adds nothing.
enum class Movie {
  Pauses,
  GoesOn,
  Opens,
  Hides,  // the stage is seen instead, also while a popup hides the screen
  Ends,
};
// Usual brings the menu and message buttons, OfResult the share button in their place.
enum class Bar { Hidden, Usual, OfResult };

struct Surroundings {
  Movie movie;
  Bar bar;
};

// A scene without a case of its own gets the default: its movie opens and the bar stays hidden.
Surroundings SurroundingsOf(SCENE_TYPE scene) {
  switch (scene) {
    case SCENE_TYPE::Entry:
    case SCENE_TYPE::Title:
      return {Movie::GoesOn, Bar::Hidden};
    case SCENE_TYPE::Lobby:
      return {Movie::Opens, AssetControl::IsResourceDownloadComplete() ? Bar::Usual : Bar::Hidden};
    case SCENE_TYPE::Inventory:
      return {Movie::Hides, Bar::Usual};
    case SCENE_TYPE::CardBook:
      return {Movie::Hides, Bar::Hidden};
    case SCENE_TYPE::SelectMusic:
    case SCENE_TYPE::SelectMusicStar:
      return {Movie::Pauses, Bar::Usual};  // the scene chooses its movie by itself
    case SCENE_TYPE::Result:
      return {Movie::Opens, Bar::OfResult};
    case SCENE_TYPE::Ingame:
      return {Movie::Ends, Bar::Hidden};
    case SCENE_TYPE::None:
    case SCENE_TYPE::AR:
    case SCENE_TYPE::Help:
      return {Movie::Pauses, Bar::Hidden};
    default:
      return {Movie::Opens, Bar::Hidden};
  }
}

// Somebody who leaves the music selection for his cards comes back to the same league.
bool BeginsWithWeeklyLeague(SCENE_TYPE scene, SCENE_TYPE before) {
  switch (scene) {
    case SCENE_TYPE::Lobby:
    case SCENE_TYPE::CardBook:
    case SCENE_TYPE::LiveThemeBook:
      return true;
    // Going from SelectMusic to Inventory keeps the league, going from Lobby to Inventory sets it
    // back to 0.
    case SCENE_TYPE::Inventory:
      return before != SCENE_TYPE::SelectMusic && before != SCENE_TYPE::SelectMusicStar;
    default:
      return false;
  }
}

// Picture and movie are both hidden first, so nothing of the previous scene remains whichever
// branch follows. Without a VideoControl it ends there, with the picture hidden too.
void ShowBackground(SCENE_TYPE scene, Movie movie) {
  auto video = VideoControl::Instance();
  auto picture = BackgroundImage::Instance();
  if (picture) picture->HideBackgroundImage();
  if (!video) return;
  video->Hide();
  if (movie == Movie::Opens || movie == Movie::Hides) video->Open(scene);
  if (movie == Movie::Hides) video->HideDisplay();
  if (movie == Movie::Ends) video->Close();
  // Title has GoesOn and would show the movie below. A valid picture takes its place unless the
  // movie comes from a manifest URL.
  if (scene == SCENE_TYPE::Title && picture && picture->IsValid() && !video->IsUseManifestURL()) {
    picture->ShowBackgroundImage();
    video->HideDisplay();
  } else if (movie == Movie::GoesOn || scene == SCENE_TYPE::Lobby) {
    video->Show();
  }
}

}  // namespace

// Background and league are settled before the check for topView, since they are needed without a
// bar as well.
void TopViewControl::UpdateScene(SCENE_TYPE scene) {
  auto [movie, bar] = SurroundingsOf(scene);
  ShowBackground(scene, movie);
  if (BeginsWithWeeklyLeague(scene, SceneControl::PrevSceneId())) Ports::GameControl_SetLeagueMode(0);
  if (!topView) return;
  // Hidden even if the next scene has a bar too, so that Show starts afresh and brings all values.
  topView->Hide();
  if (bar != Bar::Hidden) {
    // Locked before Show, so that the bar cannot be touched in between. The lock is not taken off
    // here; that needs a call of TouchLockEnable(false).
    if (scene == SCENE_TYPE::Lobby) topView->SetTouchLockEnable(true);  // until the lobby has shown its news
    topView->Show();
    topView->RefreshPlayer(scene == SCENE_TYPE::Lobby);
    topView->RefreshMoreButton(bar == Bar::Usual);
    topView->RefreshMessageButton(bar == Bar::Usual);
    topView->RefreshPayMoreButton(false);
    topView->RefreshShareButton(bar == Bar::OfResult);
  }
  SetSwitchPay(0);
}

void TopViewControl::HideSceneLayout() { ShowLayout(false); }
void TopViewControl::ShowSceneLayout() { ShowLayout(true); }

void TopViewControl::ShowLayout(bool isShown) {
  // Sent before the scene is looked up, so the lock follows the layout even when there is no
  // scene.
  BroadcastTunnel<int, bool>::Notify(ScreenLockKeys::SceneLayout, !isShown);
  auto scene = SceneControl::SceneInstance();
  if (!scene) return;
  if (auto view = scene->SceneViewComponent) isShown ? view->ShowCanvases() : view->HideCanvases();
  if (topView && scene->Capabilities.contains("topView")) isShown ? topView->Show() : topView->Hide();
}

// --- For screens.

void TopViewControl::TouchLockEnable(bool isEnable) {
  if (topView) topView->SetTouchLockEnable(isEnable);
}
void TopViewControl::RefreshHelpButton(bool isShow) {
  if (topView) topView->RefreshHelpButton(isShow);
}
void TopViewControl::RefreshShareButton(bool isShow) {
  if (topView) topView->RefreshShareButton(isShow);
}
void TopViewControl::OnMoreAreaClose() {
  if (topView) topView->SetCancelArea(false);
}
void TopViewControl::SetSwitchPay(int32_t leagueType) {
  if (topView) topView->SetSwitchLeaguePay(leagueType);
}
void TopViewControl::GetPlayItemCount(int32_t& count) const { count = Ports::UserControl_Headphone(); }
void TopViewControl::PlayConsumeTicket(int32_t count, int32_t minus, std::function<void()> callback) {
  // The callback runs without a bar too, at once, so a caller who goes on from it is not left
  // waiting.
  if (topView)
    topView->PlayConsumeTicket(count, minus, std::move(callback));
  else if (callback)
    callback();
}

// --- The server's days.

Task TopViewControl::DelayedTimer(double remainSeconds, std::function<void()> callback) {
  // Both parameters are taken by value and live in the coroutine, so they outlast the caller's
  // scope during the wait.
  co_await seconds(remainSeconds);
  if (callback) callback();
}

void TopViewControl::DayStartTimer() {
  DateTime now = TimeControl::CurrentTime();
  // The start of today plus one day, minus now: at 21:30 this gives two and a half hours, or 9000
  // seconds.
  std::chrono::duration<double> untilMidnight = now.Date() + std::chrono::days(1) - now;
  // Fires once. The next day needs another call.
  CoroutineTaskManager::AddTask(DelayedTimer(untilMidnight.count(), [self = Ref(this)] {
    if (self) self->isRewardMicrophone = true;
  }));
}
