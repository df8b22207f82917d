#include "events/attendance/screens/reward_preview_popup.h"

#include "content/managed.h"

COMPONENT(AttendanceRewardView)
COMPONENT(AttendanceBirthDayRewardView)
COMPONENT(AttendanceRewardPopup)
static Layouts::For<AttendanceRewardPopup> popup{"Prefabs/Popup/Custom/Popup_Attendance_Reward"};

void AttendanceRewardPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  normalRewardView->object()->setActive(!params->birthday);
  birthDayRewardView->object()->setActive(params->birthday.has_value());

  Ref<AttendanceRewardView> view = normalRewardView;
  if (auto& birthday = params->birthday) {
    view = birthDayRewardView;
    birthDayRewardView->celebrationMsg->text = birthday->celebrationTxt;
    WWWManaged::SetCdnTexture(birthDayRewardView->birthdayIcon, birthday->iconPath, nullptr, {}, false);
    birthDayRewardView->dayMsg->text = birthday->dayTxt;
    birthDayRewardView->nameMsg->text = birthday->nameTxt;
    birthDayRewardView->rewardNameMsg->text = birthday->rewardNameTxt;
  }
  view->message->text = params->message;
  if (view->anniversary) {
    view->anniversary->setActive(!params->anniversaryTxt.empty());
    view->anniversaryMessage->text = params->anniversaryTxt;
  }
  for (size_t i = 0; i < view->item.size(); i++) {
    view->item[i]->object()->setActive(i < params->items.size());
    if (i < params->items.size()) view->item[i]->RefreshRewardView(params->items[i]);
  }
  for (size_t i = 0; i < view->plus.size(); i++) view->plus[i]->setActive(i + 1 < params->items.size());
}
