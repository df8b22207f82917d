#include "events/attendance/screens/playtime_popup.h"

#include "content/managed.h"
#include "events/attendance/playtime_control.h"
#include "foundation/string.h"
#include "net/time_control.h"

COMPONENT(playtimeAttendanceItemView)
COMPONENT(PlaytimePopup)
static Layouts::For<PlaytimePopup> popup{"Prefabs/Popup/Custom/Popup_Playtime"};

using STATUS = playtimeAttendanceItemView::STATUS;

// --- A step

void playtimeAttendanceItemView::SetParam(const Params& p) {
  for (auto& label : stepText) label->text = p.stepText;
  for (auto& label : minText) label->text = p.minText;
  for (auto& label : productQuantity) label->text = p.productQuantity;
  for (auto& image : productImage) WWWManaged::SetCdnTexture(image, p.productImage, nullptr, {}, false);
  completeText->text = p.completeText;
  SetStatus(p.status);
}

void playtimeAttendanceItemView::SetStatus(STATUS status) {
  stat_ = status;
  object()->get<Button>()->setInteractable(status == STATUS::AVAILIABLE);
  for (size_t i = 0; i < statusObj.size(); i++) statusObj[i]->setActive(i == size_t(status));
}

// --- The popup

void PlaytimePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  bottomText->text = params->bottomText;
  todayCumulTimeTitleText->text = params->todayCumulTimeTitleText;
  PlaytimeAttendanceControl::Renew = false;  // these are of the present table
  RenewItemViewParam(params->items);
  shownSecond_ = -1;
}

void PlaytimePopup::RenewItemViewParam(const Items& steps) {
  gridLayoutGroup->align = steps.size() < 4 ? Label::MiddleCenter : Label::UpperCenter;
  for (size_t i = 0; i < items.size(); i++) {
    items[i]->object()->setActive(i < steps.size());
    if (i < steps.size()) items[i]->SetParam(steps[i]);
  }
}
void PlaytimePopup::RefreshItem(int32_t index, STATUS status) {
  if (index >= 0 && size_t(index) < items.size()) items[size_t(index)]->SetStatus(status);
}

void PlaytimePopup::eachFrame() {
  Super::eachFrame();
  if (!IsOpened() || !GetParam<Params>()) return;
  auto now = TimeControl::CurrentTime();
  int32_t second = (now.Hour() * 60 + now.Minute()) * 60 + now.Second();
  if (std::exchange(shownSecond_, second) != second) ShowTime(second);
}

void PlaytimePopup::ShowTime(int32_t secondOfDay) {
  constexpr int32_t day = 24 * 3600;
  int32_t left = day - secondOfDay, played = PlaytimeAttendanceControl::TodaySeconds();
  remainTimeText->text = fmt::format("{:02}:{:02}:{:02}", left / 3600, left / 60 % 60, left % 60);
  todayCumulTimeText->text = fmt::format("{} : {:02}", played / 60, played % 60);
  if (std::exchange(PlaytimeAttendanceControl::Renew, false)) return GetParam<Params>()->renew(this);
  auto& steps = PlaytimeAttendanceControl::Steps();
  for (size_t i = 0; PlaytimeAttendanceControl::IsCounting() && i < std::min(items.size(), steps.size()); i++)
    if (items[i]->GetStatus() == STATUS::NONE && played / 60 >= steps[i].RunningTime)
      items[i]->SetStatus(STATUS::AVAILIABLE);
}

void PlaytimePopup::OnClickItem(Ref<Object> item) {
  if (auto step = StringExtension::TryParse<int32_t>(item->name)) GetParam<Params>()->onReceive(this, *step);
}
void PlaytimePopup::OnHelp() { GetParam<Params>()->onGuide(this); }
