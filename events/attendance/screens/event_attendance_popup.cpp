#include "events/attendance/screens/event_attendance_popup.h"

#include "content/managed.h"
#include "foundation/string.h"
#include "net/time_control.h"

COMPONENT(EventAttendanceItem)
COMPONENT(EventAttendanceSlot)
COMPONENT(EventAttendancePopup)
static Layouts::For<EventAttendancePopup> popup{"Prefabs/Popup/Custom/Popup_Attendance_event"};

using namespace std::chrono_literals;
using ItemType = EventAttendanceSlot::ItemType;

// --- A day

void EventAttendanceSlot::SetItem(const Params& p) {
  for (auto& look : Item) {
    look->timeText->text = p.timeText;
    look->rewardText->text = p.rewardText;
    if (look->completeText) look->completeText->text = p.completeText;
    look->rewardImage->object()->setActive(p.headerIconPath != nullptr);
    if (p.headerIconPath) WWWManaged::SetCdnTexture(look->rewardImage, p.headerIconPath, nullptr, {}, false);
  }
  ShowType(p.type);
}
void EventAttendanceSlot::ShowType(ItemType type) {
  for (size_t i = 0; i < Item.size(); i++) Item[i]->object()->setActive(i == size_t(type));
  object()->get<Button>()->setInteractable(type != ItemType::Complete);
}

// --- The sheet

void EventAttendancePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  TouchLock(false);
  bottomText->text = params->bottomText;
  size_t days = std::min(params->itemParam.size(), slots.size());
  for (size_t i = 0; i < slots.size(); i++) {
    slots[i]->object()->setActive(i < days);
    if (i < days) slots[i]->SetItem(params->itemParam[i]);
  }
  // Up to three rows fill the sheet.
  auto area = grid->object()->rect();
  grid->columns = days > 21 ? 10 : 7;
  int rows = std::max(int(days) + grid->columns - 1, grid->columns) / grid->columns;
  constexpr double highest = 168;
  grid->cell = {std::floor((area.width - grid->spacing.x * (grid->columns - 1)) / grid->columns),
                std::min(std::floor((area.height - grid->spacing.y * (rows - 1)) / rows), highest)};
  shownSecond_ = -1;
  UpdateRemainingTime();
}

void EventAttendancePopup::eachFrame() {
  Super::eachFrame();
  auto params = GetParam<Params>();
  if (!IsOpened() || !params) return;
  if (params->isTodayLogin() && TimeControl::CurrentTime() < params->endTime) params->changeDay(this);
  UpdateRemainingTime();
}

void EventAttendancePopup::UpdateRemainingTime() {
  auto left = std::max<int64_t>((GetParam<Params>()->endTime - TimeControl::CurrentTime()) / 1s, 0);
  if (std::exchange(shownSecond_, left) == left) return;
  remainingTime->text =
      fmt::format("{:02}:{:02}:{:02}:{:02}", left / 86400, left / 3600 % 24, left / 60 % 60, left % 60);
}

void EventAttendancePopup::ShowDay(int32_t day, ItemType type) {
  auto days = std::min(slots.size(), GetParam<Params>()->itemParam.size());
  if (day >= 0 && size_t(day) < days) slots[size_t(day)]->ShowType(type);
}
void EventAttendancePopup::SetComplete(int32_t day) { ShowDay(day, ItemType::Complete); }
void EventAttendancePopup::SetChangeDay(int32_t day) { ShowDay(day, ItemType::Available); }

void EventAttendancePopup::TouchLock(bool isLocked) { attendanceTouchLock->setActive(isLocked); }

void EventAttendancePopup::OnClickItem(Ref<Object> slot) {
  if (auto day = StringExtension::TryParse<int32_t>(slot->name)) GetParam<Params>()->onGet(this, *day);
}
void EventAttendancePopup::OnHelp() { GetParam<Params>()->onHelp(this); }
