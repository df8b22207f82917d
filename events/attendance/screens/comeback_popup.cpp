#include "events/attendance/screens/comeback_popup.h"

#include "content/managed.h"
#include "foundation/format.h"

COMPONENT(ComebackItemView)
COMPONENT(ComebackAttendancePopup)
static Layouts::For<ComebackAttendancePopup> popup{"Prefabs/Popup/Custom/Popup_Comeback_Attendance"};

void ComebackItemView::Refresh(const Params& p) {
  day->text = p.day;
  name->text = p.name;
  WWWManaged::SetCdnTexture(rewardImage, p.iconPath, nullptr, {}, false);
  rewardQuantity->object()->setActive(p.iconType == IconType::NORMAL);
  rewardQuantity->text = Text::Format("{0:N0}", p.iconQuantity);
  ground->setActive(p.mask == MASK::None);
  box->setActive(p.mask == MASK::Check);
  accept->setActive(p.mask == MASK::Today);
  check->setActive(p.mask == MASK::Check);
  reward->alpha = p.mask == MASK::Check ? 0.5f : 1;
  object()->get<Button>()->setInteractable(p.mask == MASK::Today);
}

void ComebackAttendancePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  for (size_t i = 0; i < itemList.size(); i++) {
    bool isShown = params && i < params->items.size();
    itemList[i]->object()->setActive(isShown);
    if (isShown) itemList[i]->Refresh(params->items[i]);
  }
}
