/*
 * Switches the target on or off by the check box's flag and refreshes its panel.
 */
#include "widgets/controls/ui_checkbox_controlled_object.h"

#include "widgets/ui_panel.h"

COMPONENT(UICheckboxControlledObject)

void UICheckboxControlledObject::whenCreated() {
  Super::whenCreated();
  auto box = object()->get<UICheckbox>();
  if (!box) return;
  isSubscribed_ = true;
  box->onStateChange.add({this, &UICheckboxControlledObject::Show});
}

void UICheckboxControlledObject::OnActivate(UICheckbox::FLAG flag) {
  // A subscribed box may also send OnActivate to its own object; ignoring that keeps Show from
  // running twice.
  if (!isSubscribed_) Show(flag);
}

void UICheckboxControlledObject::Show(UICheckbox::FLAG flag) {
  if (!enabled() || !target) return;
  target->setActive(bool(flag & UICheckbox::Checked) != inverse);
  if (auto panel = UIPanel::Find(target, false)) panel->Refresh();
}
