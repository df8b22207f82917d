/*
 * Fills and switches the parts of the bar at the top and passes its button presses on as events.
 * Values come in through the Refresh methods, many of which do nothing while the bar is inactive.
 * A menu opens in two steps: OnMore or OnPayMore flips a flag and raises an event, and SwitchMore
 * or SwitchPayMore brings the screen in line with the flag. Spending headphones runs as a task of
 * its own, which locks the screen during each clip.
 */
#include "app/top_bar/top_view.h"

#include "app/overlays/wait.h"
#include "app/players/league_class_view.h"
#include "app/ports/lobby.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"

COMPONENT(TopView)

namespace {

constexpr int32_t mostHeadphones = 99'999;

void Write(Ref<Label> label, const std::string& text) {
  // A null label is passed over, as is a null part in SetActive, so callers needn't ask which
  // parts a bar has.
  if (label) label->text = text;
}
void SetActive(Element part, bool isActive) {
  if (part) part->setActive(isActive);
}

}  // namespace

void TopView::whenCreated() {
  Super::whenCreated();
  AddView("Profile", profile);
  // Also closes both menus and clears their flags, so the bar starts with everything shut.
  SetCancelArea(false);
}

void TopView::whenFirstFrame() {
  Super::whenFirstFrame();
  HideEffects();
}

void TopView::Show() {
  // Has to come before Refresh: RefreshNickname, RefreshDiamond and others return at once while
  // the bar isn't active, and their values would be lost.
  Active();
  Refresh();
}
void TopView::Hide() { Inactive(); }
void TopView::Refresh() { DoEvent(RefreshAll); }

// --- What it shows.

void TopView::RefreshProfile(const Shared<DownloadPath>& path) {
  // A path that comes while the bar is inactive isn't remembered, so the same one is still
  // accepted when it is sent again later.
  if (!IsActivate() || path == pathProfile_) return;
  pathProfile_ = path;
  if (profile) profile->UpdateFace(path, false);
}

void TopView::RefreshNickname() {
  if (IsActivate() && nickNameInfo) nickNameInfo->SetNickName(Ports::SpecialUserControl_GetNickNameParam());
}

void TopView::RefreshLeague(int32_t index, const std::string& name) {
  if (!IsActivate()) return;
  SetActive(leagueClass, !name.empty());  // without it the nickname stands in the middle
  if (auto badge = leagueClass.as<LeagueClassView>()) badge->ShowClass(index, false, name);
}

void TopView::RefreshDiamond(int32_t value, int32_t max) {
  // The limit applies to what is shown: 120 with a max of 100 reads 100.
  if (IsActivate()) Write(diamond, Grouped(std::min(value, max)));
}
void TopView::RefreshRhythmPoint(int32_t value, int32_t max) {
  if (IsActivate()) Write(rhythmPoint, Grouped(std::min(value, max)));
}
void TopView::RefreshQuarvCoin(int32_t value, int32_t max) {
  if (IsActivate()) Write(quarvCoin, Grouped(std::min(value, max)));
}

void TopView::RefreshHeadphone(int32_t value, int32_t max, bool isRemaining) {
  if (!IsActivate()) return;
  for (auto& label : {headphone, moreHeadphoneText}) Write(label, Grouped(std::min(value, max)));
  // Countdown and "max" text take turns: while time remains the first is shown, otherwise the
  // second. The bar and its further menu get the same state.
  for (Element countdown : {remainingTimeBase.gameObject, moreRemainingTimeBase}) SetActive(countdown, isRemaining);
  for (auto& full : {headphoneMax, moreHeadphoneMax}) SetActive(full, !isRemaining);
}

void TopView::RefreshRemainingTime(TimeSpan time) {
  if (!IsActivate()) return;
  // Fractions of a second are cut off. 3725 seconds give 62 % 60 = 2 minutes and 5 seconds, shown
  // as "02:05".
  auto all = std::chrono::duration_cast<std::chrono::seconds>(time).count();
  for (auto& label : {remainingTime, moreRemainingTime})
    Write(label, Text::Format("{0:D2}:{1:D2}", all / 60 % 60, all % 60));  // hours aren't shown
}

void TopView::OnRefreshNewMark(bool isActive) { SetActive(newMark, isActive); }
void TopView::SetMessageNewMark(bool isEnable) { SetActive(messageNewMark, isEnable); }

void TopView::SetMoreButton(const std::string& help, const std::string& attendance, const std::string& notice,
                            const std::string& setting, const std::string& message, const std::string& max) {
  Write(helpText, help);
  Write(attendanceText, attendance);
  Write(noticeText, notice);
  Write(settingText, setting);
  Write(messageText, message);
  Write(headphoneMax, max);
  Write(moreHeadphoneMax, max);
}
void TopView::SetShareButtonText(const std::string& text) { Write(shareBtnText, text); }

// --- Which of its parts there are.

void TopView::RefreshPlayer(bool isShow) { SetActive(player, isShow); }
void TopView::RefreshMoreButton(bool isShow) { SetActive(moreButton, isShow); }
void TopView::RefreshHelpButton(bool isShow) { SetActive(helpButton, isShow); }
void TopView::RefreshMessageButton(bool isShow) { SetActive(messageButton, isShow); }
void TopView::RefreshShareButton(bool isShow) { SetActive(shareButton, isShow); }
void TopView::RefreshPayMoreButton(bool) { SetActive(payMoreOpenBtn, false); }

void TopView::SetLeagueActive() {
  for (auto& part : {payMoreOpenBtn, quarvCoinObj}) SetActive(part, false);
  SetArenaActive(false);
}
void TopView::SetArenaActive(bool isActive) {
  for (auto& part : {moreMic, arenaCoinObj}) SetActive(part, isActive);
}

void TopView::SetSwitchLeaguePay(int32_t) {
  SetActive(headphoneObj, true);
  for (auto& part : {moreMic, micObj, moreHeadphone}) SetActive(part, false);
}

// --- Its two menus.

void TopView::SwitchMore() { SetMenu(openedArea, isOpened_); }
void TopView::SwitchPayMore() { SetMenu(payMoreOpenAreaObj, isPayOpened_); }

void TopView::SetMenu(Ref<Object> area, bool isOpened) {
  // To close, this call is enough, as it shuts both menus. To open, it puts up the cancel area and
  // the menu follows.
  SetCancelArea(isOpened);
  if (isOpened) SetActive(area, true);
}

void TopView::CloseMore() {
  isOpened_ = false;
  SetActive(openedArea, false);
}
void TopView::ClosePayMore() {
  isPayOpened_ = false;
  SetActive(payMoreOpenAreaObj, false);
}

void TopView::SetCancelArea(bool isActive) {
  SetActive(cancelArea, isActive);
  // Switching the area on leaves the menus alone. Switching it off closes both and clears their
  // flags, so no menu stays open without the area that cancels it.
  if (isActive) return;
  CloseMore();
  ClosePayMore();
}

bool TopView::TouchLockEnable() const { return touchLock && touchLock.gameObject->activeSelf(); }
void TopView::SetTouchLockEnable(bool isEnable) { SetActive(touchLock.gameObject, isEnable); }

// --- Headphones are spent.

void TopView::HideEffects() {
  for (auto& effect : {effectBase, minusBase, micEffectBase, micMinusBase}) SetActive(effect.gameObject, false);
}

static Task PlayLocked(Ref<AnimationClips> clips, int clip) {
  // Without valid clips there is no lock and no wait, and SpendHeadphones goes straight on to its
  // next step.
  if (!AnimationClips::IsValid(clips)) co_return;
  constexpr double endless = 100'000'000;
  clips->SetClip(clip);
  EngineExtension::ForcePlay(clips->Ani(), true);
  // The time is just an upper bound; the lock is released below as soon as the clip ends.
  auto lock = Wait::Active(endless, true, {});
  // The clips may be destroyed while this waits, so the reference is checked first. Either way the
  // wait ends and Stop is reached.
  co_await until([clips] { return !clips || !clips->Ani()->isPlaying(); });
  Wait::Stop(lock);
}

static Task SpendHeadphones(Ref<TopView> bar, int32_t count, int32_t minus, std::function<void()> callback) {
  co_await PlayLocked(bar->headphoneAnim, TopView::ANIM_COUNT);
  // The bar may have gone during the wait, so it is checked again after each clip.
  if (bar) {
    Write(bar->minusText, fmt::format("-{}", minus));
    // count is the number before spending, cut to the limit first: 120,000 less 5 shows 99,999 - 5
    // = 99,994.
    Write(bar->headphone, Grouped(std::min(count, mostHeadphones) - minus));
    co_await PlayLocked(bar->headphoneAnim, TopView::ANIM_MINUS);
  }
  if (bar) bar->HideEffects();  // a clip that a hidden bar has cut short leaves them
  // Called even when the bar is gone or had no clips, so what waits for the spending can go on.
  if (callback) callback();
}

// The runner outlives the bar's being switched off, so the screen is never left locked.
void TopView::PlayConsumeTicket(int32_t count, int32_t minus, std::function<void()> callback) {
  CoroutineTaskManager::AddTask(SpendHeadphones(this, count, minus, std::move(callback)));
}

// --- Its buttons.

void TopView::OnInfo(Ref<Object> button) { DoEvent(Info, button); }
void TopView::OnClickMembership(Ref<Object> button) { DoEvent(Membership, button); }
void TopView::OnMore(Ref<Object> button) {
  // The other menu closes first, so the two aren't open together. Just the flag changes here; the
  // menu itself follows with SwitchMore.
  ClosePayMore();
  isOpened_ = !isOpened_;
  DoEvent(More, button);
}
void TopView::OnPayMore(Ref<Object> button) {
  CloseMore();
  isPayOpened_ = !isPayOpened_;
  DoEvent(PayMore, button);
}

void TopView::CloseAndTell(EVENT event, Ref<Object> button) {
  // The menus are shut before the event goes out, so its handler finds the bar closed and may open
  // something else.
  SetCancelArea(false);
  DoEvent(event, button);
}
void TopView::OnDiamond(Ref<Object> button) { CloseAndTell(Diamond, button); }
void TopView::OnRhythmPoint(Ref<Object> button) { CloseAndTell(RhythmPoint, button); }
void TopView::OnHeadphone(Ref<Object> button) { CloseAndTell(Headphone, button); }
void TopView::OnQuarvCoin(Ref<Object> button) { CloseAndTell(Special, button); }
void TopView::OnHelp(Ref<Object> button) { CloseAndTell(Help, button); }
void TopView::OnAttendance(Ref<Object> button) { CloseAndTell(Attendance, button); }
void TopView::OnUpdateNotice(Ref<Object> button) { CloseAndTell(UpdateNotice, button); }
void TopView::OnEdit(Ref<Object> button) { CloseAndTell(Edit, button); }
void TopView::OnMessage(Ref<Object> button) { CloseAndTell(Message, button); }
void TopView::OnMoreCancel(Ref<Object> button) { CloseAndTell(Cancel, button); }
void TopView::OnShare(Ref<Object> button) { CloseAndTell(Share, button); }
