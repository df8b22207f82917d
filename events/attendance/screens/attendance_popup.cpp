#include "events/attendance/screens/attendance_popup.h"

#include "foundation/event_bus.h"
#include "foundation/string.h"

COMPONENT(AttendancePopup)
static Layouts::For<AttendancePopup> popup{"Prefabs/Popup/Custom/Popup_Attendance"};

namespace {

using ScreenBus = BroadcastTunnel<std::string, Vec2>;
using MASK = CalendarItemView::MASK;

}  // namespace

// --- What it shows

void AttendancePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  TouchLock(false);
  bonus->text = params->consecutiveBonusText;
  info->text = params->infoText;
  RefreshMonth(true);
}

void AttendancePopup::RefreshMonth(bool isBuild) {
  auto params = GetParam<Params>();
  monthValue->text = std::to_string(params->timeFunc().Month());
  monthText->text = params->monthText();
  auto birthday = params->brithdayText();
  birthdayObj->setActive(!birthday.empty());
  birthdayMessage->SetText(birthday);
  RefreshConsecutive();
  gauge->fillAmount = DestFillAmount();
  RefreshCalendar(isBuild);
}

void AttendancePopup::RefreshConsecutive() {
  auto params = GetParam<Params>();
  int32_t count = params->consecutiveCount();
  for (size_t i = 0; i < consecutionItems.size(); i++) {
    auto item = params->consecutiveFunc(i);
    consecutionItems[i]->object()->setActive(item.has_value());
    if (!item) continue;
    item->position = Gauge().PositionOf(item->day);
    item->state = count >= item->day ? ConsecutionItemView::STATE::Checked : ConsecutionItemView::STATE::Normal;
    consecutionItems[i]->Refresh(*item);
  }
}

void AttendancePopup::RefreshCalendar(bool isBuild) {
  auto params = GetParam<Params>();
  auto now = params->timeFunc();
  int32_t weeks = NumberOfWeek(now), days = DaysInMonth(now);
  ClaculateBackgroundSize(weeks);
  today->setActive(false);
  isReceive_ = true;  // unless today's is still open
  auto taken = IsBonusDay() && !isBuild ? MASK::Changed : MASK::Check;
  for (size_t i = 0; i < calendarItems.size(); i++) {
    int32_t day = CalculateThisDay(now, int32_t(i));
    auto item = params->calendarFunc(day);
    if (day >= 1 && day <= days) {
      item.state = CalendarItemView::STATE::Enable;
      item.mask = item.isReward ? taken : item.day == now.Day() ? MASK::Today : MASK::None;
      item.day = day;
    }
    if (item.mask == MASK::Today) isReceive_ = false;
    calendarItems[i]->object()->setActive(int32_t(i) < weeks * 7);
    calendarItems[i]->Refresh(item);
    if (day != now.Day() || item.mask == MASK::Today) continue;
    today->setActive(true);
    today->setPosition(calendarItems[i]->object()->position());
  }
  touchArea->setActive(!isReceive_);
}

bool AttendancePopup::IsBonusDay() const {
  auto params = GetParam<Params>();
  for (size_t i = 0; auto bonus = params->consecutiveFunc(i); i++)
    if (bonus->day == params->consecutiveCount()) return true;
  return false;
}

// Fewer weeks have higher rows.
void AttendancePopup::ClaculateBackgroundSize(int32_t weeks) {
  double free = calendar->object()->rect().height - calendar->spacing.y * (weeks - 1);
  calendar->cell.y = std::floor(free / weeks);
  rebuildLayout(calendar->object());
  today->setSizeDelta({calendar->cell.x + 10, calendar->cell.y + 10});
}

ConsecutiveGauge AttendancePopup::Gauge() const {
  return {posConsMin, posConsMax, GetParam<Params>()->lastConsecutive()};
}
float AttendancePopup::DestFillAmount() const {
  return Gauge().FillAmount(GetParam<Params>()->consecutiveCount(), gauge->object()->rect().width);
}

void AttendancePopup::whenEnabled() {
  Super::whenEnabled();
  ScreenBus::Add(EventKeys::ScreenResolution, {this, &AttendancePopup::OnScreenChanged});
}
void AttendancePopup::whenDisabled() {
  ScreenBus::Remove(EventKeys::ScreenResolution, {this, &AttendancePopup::OnScreenChanged});
  Super::whenDisabled();
}
void AttendancePopup::OnScreenChanged(Vec2) {
  if (IsOpened()) RefreshCalendar(false);
}

// --- What the player does

void AttendancePopup::OnDay(Ref<Object> cell) {
  if (auto place = StringExtension::TryParse<int32_t>(cell->name))
    GetParam<Params>()->onClickedItemHandler(this, CalculateThisDay(GetParam<Params>()->timeFunc(), *place));
}
void AttendancePopup::OnToday() {
  auto params = GetParam<Params>();
  params->onClickedItemHandler(this, params->timeFunc().Day());
}

// OK and X take what today brings, as long as it is there.
bool AttendancePopup::OnClickOverride(Ref<Object>) {
  auto params = GetParam<Params>();
  if (!btnOk.Interactable() || params->noticeDayChanged(this) || params->noticeMonthChanged(this)) return false;
  if (!isReceive_) OnToday();
  return isReceive_;
}

void AttendancePopup::OnBack() {
  if (!btnOk.Interactable()) return;
  if (isReceive_) return Super::OnBack();
  OnToday();
}

void AttendancePopup::TouchLock(bool isLocked) {
  btnOk.SetInteractable(!isLocked);
  attendanceTouchLock->setActive(isLocked);
}

// --- Today was taken

void AttendancePopup::PlayReceive(bool isValid) {
  Show();
  TouchLock(true);
  receiving_ = startTask(Receive(isValid));
}

void AttendancePopup::OnClose() {
  stop(receiving_);
  Super::OnClose();
}

Task AttendancePopup::Receive(bool isValid) {
  auto cell = size_t(CellOfDay(GetParam<Params>()->timeFunc()));
  if (cell < calendarItems.size()) co_await calendarItems[cell]->PlayCheckEffect();
  if (!isValid) TouchLock(false);
  RefreshCalendar(false);
  co_await FillConsecutiveGauge();
  co_await PlayReachedBonuses();
  RefreshConsecutive();
  if (isValid) GetParam<Params>()->onAutoReceive(this);
}

Task AttendancePopup::FillConsecutiveGauge() {
  float end = DestFillAmount();
  for (; gauge->fillAmount < end; co_await nextFrame()) gauge->fillAmount += fillSpeed * float(Time::unscaledDelta());
  gauge->fillAmount = end;
}

Task AttendancePopup::PlayReachedBonuses() {
  auto params = GetParam<Params>();
  for (size_t i = 0; i < consecutionItems.size(); i++) {
    auto item = params->consecutiveFunc(i);
    bool isReached = item && item->day <= params->consecutiveCount();
    if (isReached && consecutionItems[i]->State() == ConsecutionItemView::STATE::Normal)
      co_await consecutionItems[i]->PlayCheckEffect();
  }
}
