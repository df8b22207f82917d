/*
 * Draws the overlay from the state that the controls hold, and passes presses on as events. Show
 * refreshes everything and then asks for the mission, which comes back through SetMissionNavi. The
 * smaller refresh methods can also be called alone when just one button has changed. Two tasks
 * outlast a single call, one for the backgrounds and one for the playtime mark; their handles are
 * kept so that they can be removed with the view.
 */
#include "lobby/screens/my_lobby_view.h"

#include "app/texts/locale.h"
#include "battle/music_battle_control.h"
#include "events/attendance/event_attendance_control.h"
#include "events/attendance/playtime_control.h"
#include "events/pass/star_pass_control.h"
#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "leagues/weekly/league_control.h"
#include "lobby/backgrounds/my_lobby_control.h"
#include "lobby/news/news_control.h"
#include "ui/ports.h"
#include "wallet/user_items.h"

COMPONENT(LobbyMyLobbyView)

namespace {

std::string LeagueText() {  // before the first play of a week the player has no rank
  auto row = LeagueControl::MyRanking();
  // A missing row and a negative rank get the same text. Ranks count from 0, so Rank 0 is shown as
  // 1.
  if (!row || row->Rank < 0) return LocaleControl::GetString(181412036);
  return Text::Format(LocaleControl::GetString(181412024), LeagueControl::ClassName(), row->Rank + 1);
}

}  // namespace

void LobbyMyLobbyView::Show() {
  Super::Show();
  Refresh();
  // Refresh doesn't fill in the mission, so each Show has to ask for it.
  DoEvent(EVENT::MissionNavi);
}

// The slide task isn't removed here. The next ShowBackgrounds that finds a picture replaces it, so
// two never run side by side.
void LobbyMyLobbyView::Hide() {
  Super::Hide();
  myBG->setActive(false);
  myNoBg->setActive(false);
  missionNavi->Inactive();
}

void LobbyMyLobbyView::Refresh() {
  ShowBackgrounds();
  arButtonObj->setActive(MyLobbyControl::ARICon);
  starPassButtonObj->setActive(StarPassControl::IsStarPassOpen());
  eventBannerObj->setActive(NewsControl::LobbyEventIcon);
  MemebershipRefresh(UserControl::GetMembershipRewardCount() > 0);
  cardArea->Refresh();
  starPassButtonText->text = LocaleControl::GetString(181412004);
  membershipButtonText->text = LocaleControl::GetString(31015017);
  leagueBubbleText->text = LeagueText();
  eventAttendanceObj->setActive(EventAttendanceControl::IsNewAndComebackAttendance());
  SetEventAttendanceNewMark();
  RefreshPlaytimeButton();
  RefreshMusicBattleButton();
}

void LobbyMyLobbyView::SetRankText(int32_t rank) { leagueRankText->text = rank < 0 ? "" : std::to_string(rank + 1); }
void LobbyMyLobbyView::SetEventAttendanceNewMark() {
  eventAttendanceNewMark->setActive(EventAttendanceControl::IsNewMark());
}
void LobbyMyLobbyView::RefreshEventAttendanceButton() {
  // Without an end time the button stays as Refresh left it.
  if (EventAttendanceControl::NewAndComebackEndTime() != DateNone)
    eventAttendanceObj->setActive(EventAttendanceControl::IsUpdateNewAndComebackAttendanceButton());
}

void LobbyMyLobbyView::RefreshMusicBattleButton() {
  bool isOpen = MusicBattleControl::IsOpenMusicBattle();
  musicBattleObj->setActive(isOpen);
  // Effect and text are left alone while the button is hidden; they are set again once it is open.
  if (!isOpen) return;
  bool isPlayable = MusicBattleControl::IsAvaliablePlay();
  musicBattleEffect->setActive(isPlayable);
  if (isPlayable) musicBattleText->text = LocaleControl::GetString(185000118);
}

void LobbyMyLobbyView::SetMissionNavi(bool isActive, const MissionNavigator::Params& params) {
  missionNavi->object()->setActive(isActive);
  // The params are read only when the navigator is shown, so a caller that hides it can pass empty
  // ones.
  if (isActive) missionNavi->Refresh(params);
}

void LobbyMyLobbyView::OnBgStore(Ref<Object> button) {
  UIPorts::PlaySound(UIPorts::selectSound);
  DoEvent(EVENT::Store, button);
}

// The object's name carries the place: a button named "3" sends the event with 3. A name that
// isn't a number is logged and sends nothing, so renaming these objects in the layout breaks them.
void LobbyMyLobbyView::OnLiveThemeCard(Ref<Object> button) {
  auto place = StringExtension::TryParse<int32_t>(button->name);
  if (!place) return DebugX::LogError("{0} isn't named after its place", button->path());
  DoEvent(EVENT::LiveThemeCard, *place);
}

// --- Gifts for the time played today

void LobbyMyLobbyView::RefreshPlaytimeButton() {
  bool isOffered = PlaytimeAttendanceControl::IsOffered();
  playtimeAttendanceObj->setActive(isOffered);
  if (!isOffered) return;
  PlaytimeAttendanceControl::StartCounting();
  // Refresh can come many times; the kept handle stops it from adding a second loop.
  if (!playtimeTask_) playtimeTask_ = CoroutineTaskManager::AddTask(PlaytimeAttendance_IconTask());
}

// Looks once a second whether a gift is ready, and sets the mark before the first wait. When the
// offer ends the loop ends too and hides the button itself, without waiting for a refresh.
Task LobbyMyLobbyView::PlaytimeAttendance_IconTask() {
  for (; PlaytimeAttendanceControl::IsOffered(); co_await seconds(1))
    playtimeAttendanceNewMark->setActive(PlaytimeAttendanceControl::IsRewardReady());
  playtimeAttendanceObj->setActive(false);
}

void LobbyMyLobbyView::whenDestroyed() {
  // Both tasks work on this view's parts, so they must be gone before the view is.
  for (auto& task : {myBgSlideTask_, playtimeTask_}) CoroutineTaskManager::RemoveTask(task);
  Super::whenDestroyed();
}
