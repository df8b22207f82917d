/*
 * Runs the lobby's overlay from Open to Close. Open stores the view and the callbacks, listens on
 * the buses and starts a task that fetches the owned backgrounds, binds the buttons, loads the
 * slideshow and then answers. Clicks go through the reactions table to functions that open popups,
 * other overlays or another scene. The link's callback lives outside State because it may be
 * stored before the overlay opens; it runs when the store closes or the start fails. Close drops
 * callbacks that still wait.
 */
#include "lobby/backgrounds/my_lobby_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/popups/view_control.h"
#include "app/ports/lobby.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "battle/music_battle_assist.h"
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "events/attendance/attendance_management_control.h"
#include "events/attendance/event_attendance_assist.h"
#include "events/attendance/event_attendance_control.h"
#include "events/attendance/playtime_assist.h"
#include "events/attendance/playtime_control.h"
#include "events/hub/event_management_control.h"
#include "events/missions/event_mission_control.h"
#include "events/pass/star_pass_assist.h"
#include "events/pass/star_pass_control.h"
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "leagues/league_assist.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "lobby/news/event_banners_assist.h"
#include "lobby/screens/lobby_view.h"
#include "lobby/screens/my_lobby_config_popup.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "stage/game_control.h"
#include "themes/live_theme_assist.h"
#include "wallet/user_control.h"
#include "wallet/user_items.h"

namespace {

using Bus = BroadcastTunnel<std::string, NoArgs>;
using LockBus = BroadcastTunnel<int, bool>;

struct State {  // between Open and Close
  bool isOpen = false;
  Ref<LobbyMyLobbyView> view;
  MyLobbyAssist::CompleteCallback completed;
  MyLobbyAssist::NewMarkCallback newMark;
  std::optional<TaskHandle> start;
} state;
std::function<void()> eventBannerCallBack;  // of a link that waits for the store

const bool isFilled = [] {
  Ports::MyLobbyAssist_EventBannerOpenBgStore = &MyLobbyAssist::EventBannerOpenBgStore;
  return true;
}();

void Refresh() { MyLobbyAssist::MyLobbyRefresh(); }
// The slot is emptied before the call, so a callback that opens or closes the overlay again can't
// be answered twice.
void Complete(MyLobbyAssist::RESULT result) {
  if (auto completed = std::exchange(state.completed, nullptr)) completed(result);
}

// Both callbacks of the store popup come here; the first one runs the link and the other finds
// null.
void TellLink() {
  if (auto link = std::exchange(eventBannerCallBack, nullptr)) link();
}

// --- The player's own things

void OnEdit() {
  auto params = std::make_shared<MyLobbyConfigPopup::Params>();
  params->icon = T(123301001);
  params->title = T(181412010);
  params->btnCancelText = T(40404105);
  params->btnOkText = T(40404106);
  // Without a leader theme, or without its group in the inventory, liveThemeState is false and the
  // popup still opens.
  auto theme = LiveThemeControl::FindToLiveThemeItem(LiveThemeControl::LeaderCode());
  auto group = theme ? InventoryControl::FindToGroupItem(theme->LiveTheme->GroupID()) : nullptr;
  params->liveThemeOpen = LiveThemeControl::IsLiveThemeOpen();
  params->liveThemeState = group && group->IsExsitLiveThemeSet();
  params->liveThemeNoTitle = T(181412020);
  params->choices = {
      {{T(181412011), T(181412014), T(181412017), T(181412019)}, GameControl::MyLobbyLiveThemeState},
      {{T(181412012), T(181412015), T(181412017), T(181412019)}, GameControl::MyLobbyEmblemState   },
      {{T(181412013), T(181412016), T(181412021), T(181412022)}, GameControl::MyLobbyTypeState     },
  };
  ViewControl::OpenPopup("Custom/Popup_MyLobby_Config", params, ViewControl::TellingIsOk([](bool isOk) {
                           if (isOk) Refresh();
                         }));
}

void OnBgStore() {
  auto params = std::make_shared<MyLobbyStorePopup::Params>();
  params->title = T(181413001);
  params->tapAllTitle = T(181413002);
  params->tapEventTitle = T(181413003);
  params->tapLimitTitle = T(181413004);
  params->tapNormalTitle = T(181413005);
  params->sortGroupSelectTitle = T(181413006);
  params->sortButtonAllTitle = T(181413007);
  params->sortButtonHaveTitle = T(181413008);
  params->sortButtonNotHaveTitle = params->sortNotHaveTitle = T(181413009);
  params->sortTypeAllTitle = T(181413028);
  params->noItemTitle = T(181413027);
  params->getParamCallBack = &MyLobbyAssist::StoreItemParamSetting;
  // This sets the flag alone; newMark hears of it when ShowNewMarks next runs, for example when
  // the scene's layout unlocks.
  GameControl::MyLobbyNewMark = false;
  ViewControl::OpenPopup("Custom/Popup_MyLobby_Store", params, ViewControl::Telling([] {
                           Bus::Notify(EventKeys::MemberRefresh);
                           Refresh();
                           TellLink();  // also when there is no such popup
                         }),
                         [](auto&&...) { TellLink(); });  // the popup calls it when it closes
}

// Plays its own sound because OnLiveThemeCard comes here too, so its entry in reactions is silent.
// Closing first takes the overlay's listeners off before the scene switches.
void OpenLiveThemeBook() {
  PlaySelectSound();
  LoadingIndicator::Active();
  GameControl::MyLobbyViewType = 1;
  MyLobbyAssist::Close();
  if (auto scene = SceneControl::SceneInstance()) scene->SetStateOpenScene(SCENE_TYPE::LiveThemeBook);
}

// A missing theme, an empty place or a card that the player doesn't own leads to the book instead.
void OnLiveThemeCard(int32_t place) {
  auto theme = LiveThemeControl::FindToLiveThemeItem(LiveThemeControl::LeaderCode());
  auto card = theme ? theme->GetLiveThemeCard(place) : nullptr;
  if (!card || !card->isHave) return OpenLiveThemeBook();
  PlaySelectSound();
  // The generation is kept from the click. If it was 4 then and is 5 when the callback comes, the
  // lobby's music must not start in the new scene.
  LiveThemeAssist::Open(card, [asked = SceneControl::Generation()] {
    if (asked != SceneControl::Generation()) return;  // the next scene has its own
    if (!BgmPlayer::IsPlaying(AssetControl::BGM_MAIN)) BgmPlayer::PlaySingle(AssetControl::BGM_MAIN);
  });
}

// --- What is due today

void OnMembership() {
  constexpr int32_t over = 71;
  if (UserControl::IsRemainMembership())
    ViewControl::OpenMembershipPopup();
  else
    ViewControl::OpenLocalePopup(over);
}

// Opens the first sheet for this type of user; without sheets the click does nothing. The store
// popup follows only if the scene is still the one of the click.
void OnEventAttendance() {
  AttendanceManagementControl::OpenIndex = 0;
  auto& sheets = AttendanceManagementControl::GetAttendanceList(UserControl::UserType());
  if (sheets.empty()) return;
  EventAttendanceAssist::Open(sheets.front()->code, false, [asked = SceneControl::Generation()] {
    if (asked == SceneControl::Generation()) EventAttendanceControl::OpenPopupStore([] {}, UserControl::UserType());
  });
}

void OnPlaytimeAttendance() {
  if (!PlaytimeAttendanceControl::IsOffered()) return;
  PlaytimeAttendanceAssist::Open([] {
    if (state.view) state.view->RefreshPlaytimeButton();
  });
}

// --- The mission of a special event

void OpenMission(const EventMissionDataControl::Data& mission, bool isRewardReady) {
  PlaySelectSound();
  // A waiting reward wins over the mission's own link and leads to the event. A mission without a
  // link goes there too.
  if (!isRewardReady && !mission.Uri().empty()) return UriExecuteControl::OpenUri(mission.Uri());
  UriExecuteControl::OpenUri(
      fmt::format("zv://event?eventType=2&eventCode={}&groupCode={}", mission.EventCode(), mission.GroupCode()));
}

// Shows the first special event that still has a mission. If the first is all clear, the second
// has ended and the third has one, the third is shown. If none has, the navigator stays hidden.
// The all-clear flags must be refreshed before the loop reads them.
void OnMissionNaviRefresh() {
  if (!state.view) return;
  state.view->SetMissionNavi(false, {});
  EventManagementControl::RefreshSpecialEventAllClear();
  for (auto& event : EventManagementControl::SpecialTime()) {
    auto mission = event.allClear || event.timeTerm.IsOld(TimeControl::CurrentTime())
                       ? nullptr
                       : EventMissionControl::GetSpecialEvent(event.eventCode);
    if (!mission) continue;
    auto shown = mission->assetData;
    bool isRewardReady = mission->info.status == int32_t(MISSION_RESULT_TPYE::ActiveReward);
    // The click handler copies shown and isRewardReady, so it acts on the state of this refresh
    // until the next one replaces it.
    return state.view->SetMissionNavi(
        EventManagementControl::IsMissionNavigator,
        {.title = shown->Title(), .subTitle = shown->Desc(), .isRewardOn = isRewardReady, .clickedCallback = [=] {
           OpenMission(*shown, isRewardReady);
         }});
  }
}

// --- The view's buttons. Event and AR belong to the scene.

using EVENT = LobbyMyLobbyView::EVENT;
// An entry is silent when its sound is played elsewhere; for the others Bind plays it before run.
struct Reaction {
  EVENT event;
  void (*run)();
  bool isSilent = false;
} constexpr reactions[] = {
    {EVENT::Edit, &OnEdit},
    {EVENT::Store, &OnBgStore, true}, // the button has sounded
    {EVENT::LiveTheme, &OpenLiveThemeBook, true},
    {EVENT::StarPass, [] { StarPassAssist::Open(&Refresh); }},
    {EVENT::Membership, &OnMembership},
    {EVENT::League, [] { LeagueAssist::Open([] {}); }},
    {EVENT::EventBanner, [] { EventBannersAssist::Open([] {}); }},
    {EVENT::EventAttendance, &OnEventAttendance},
    {EVENT::PlaytimeAttendance, &OnPlaytimeAttendance},
    {EVENT::MusicBattle, [] { MusicBattleAssist::Open([] {}, {}, false); }},
};

// The handlers refer to their table entry, which works because reactions has static storage.
// LiveThemeCard is bound apart since it needs the event's value, the card's place.
void Bind(LobbyMyLobbyView& view) {
  for (auto& reaction : reactions)
    view.BindEvent(reaction.event, [&reaction](int32_t, const Value&) {
      if (!reaction.isSilent) PlaySelectSound();
      reaction.run();
    });
  view.BindEvent(EVENT::LiveThemeCard, [](int32_t, const Value& place) { OnLiveThemeCard(convert<int32_t>(place)); });
}
// MissionNavi is bound by Open, not by Bind, but goes here as well. An event added in either place
// must also be removed here.
void Unbind(LobbyMyLobbyView& view) {
  for (auto& reaction : reactions) view.RemoveEvent(reaction.event);
  view.RemoveEvent(EVENT::LiveThemeCard);
  view.RemoveEvent(EVENT::MissionNavi);
}

void RefreshMusicBattle() {
  if (state.view) state.view->RefreshMusicBattleButton();
}
void ShowNewMarks() {
  if (!state.view) return;
  state.view->SetSeasonNewMark(StarPassControl::IsTotalNewMark());
  if (state.newMark) state.newMark(GameControl::MyLobbyNewMark);
}
void OnSceneLock(bool isLocked) {
  if (!isLocked) ShowNewMarks();
}

// The same ones are taken off the bus again.
const Action missionNaviListener = &OnMissionNaviRefresh, musicBattleListener = &RefreshMusicBattle;
const Delegate<void(bool)> sceneLockListener = &OnSceneLock;

// Answers SUCCESS only after the slideshow's refresh. The buttons are bound between the two waits,
// so they don't react before the owned backgrounds have been answered.
Task Start() {
  LoadingIndicator::Active();
  // Must come before the request, because AddMyLobbBgList ignores codes while MyLobbyControl isn't
  // opened.
  MyLobbyControl::Open();
  int32_t result = co_await answered<int32_t>(&MyLobbyControl::getMyLobbyBgList);
  LoadingIndicator::Complete();
  if (result != ResponseCode::OK) {
    // The callback and the link are told before Close, which would drop them unanswered.
    Complete(MyLobbyAssist::RESULT::None);
    TellLink();
    co_return MyLobbyAssist::Close();
  }
  Bind(*state.view);
  LoadingIndicator::Active();
  co_await MyLobbyControl::RefreshMyBG({});
  LoadingIndicator::Complete();
  Complete(MyLobbyAssist::RESULT::SUCCESS);
}

}  // namespace

// Closes an earlier overlay first, so its listeners don't stay on the buses. The view and newMark
// must be stored before MyLobbyNewMarkSetting, which calls newMark before Open returns.
void MyLobbyAssist::Open(Ref<LobbyMyLobbyView> view, bool isNew, CompleteCallback completed, NewMarkCallback newMark) {
  Close();
  state.isOpen = true;
  state.view = view;
  state.completed = std::move(completed);
  state.newMark = std::move(newMark);
  // Bound here and not in Bind, so the navigator can refresh while the backgrounds are still being
  // fetched.
  view->BindEvent(EVENT::MissionNavi, [](int32_t, const Value&) { OnMissionNaviRefresh(); });
  Bus::Add(EventKeys::MissionNavi, missionNaviListener);
  Bus::Add(EventKeys::MusicBattle, musicBattleListener);
  LockBus::Add(ScreenLockKeys::SceneLayout, sceneLockListener);
  MyLobbyNewMarkSetting(isNew);
  OnMissionNaviRefresh();
  state.start = CoroutineTaskManager::AddTask(Start());
}

void MyLobbyAssist::Close() {
  // Open begins with Close. When nothing is open, this return keeps a link that
  // EventBannerOpenBgStore stored beforehand.
  if (!state.isOpen) return;
  eventBannerCallBack = nullptr;
  // The state is emptied before anything is taken down, so IsOpen is already false and a nested
  // Close returns at once.
  auto closed = std::exchange(state, {});
  if (closed.start && running(*closed.start)) {  // nobody waits any more
    CoroutineTaskManager::RemoveTask(closed.start);
    LoadingIndicator::Complete();
  }
  if (closed.view) Unbind(*closed.view);
  Bus::Remove(EventKeys::MissionNavi, missionNaviListener);
  Bus::Remove(EventKeys::MusicBattle, musicBattleListener);
  LockBus::Remove(ScreenLockKeys::SceneLayout, sceneLockListener);
  MyLobbyControl::Close();
}

bool MyLobbyAssist::IsOpen() { return state.isOpen; }
bool MyLobbyAssist::IsStarting() { return state.start && running(*state.start); }

void MyLobbyAssist::MyLobbyRefresh() {
  if (state.view) state.view->Refresh();
}
void MyLobbyAssist::MyLobbyNewMarkSetting(bool isNew) {
  GameControl::MyLobbyNewMark = isNew;
  ShowNewMarks();
}

// Outside the lobby, or without a LobbyView, closed runs at once and nothing is stored. Otherwise
// it is stored before the lobby is asked, so it is in place even if the store opens during that
// call.
void MyLobbyAssist::EventBannerOpenBgStore(std::function<void()> closed) {
  auto scene = SceneControl::SceneId() == SCENE_TYPE::Lobby ? SceneControl::SceneInstance() : nullptr;
  auto lobby = scene ? scene->SceneViewComponent.as<LobbyView>() : nullptr;
  if (!lobby) return closed();
  eventBannerCallBack = std::move(closed);
  lobby->EventBannerMyLobbyStore();
}
