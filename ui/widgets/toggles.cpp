#include "ui/widgets/toggles.h"

namespace {

std::vector<Ref<ToggleEx>> created;  // hidden ones, too

template <class Each>
void ForOthers(const ToggleEx& toggle, bool areOn, Each each) {
  std::erase(created, nullptr);
  for (auto& other : created)
    if (other.get() != &toggle && other->isOn() == areOn && other->group() == toggle.group()) each(other);
}

}  // namespace

void ToggleEx::whenCreated() {
  Super::whenCreated();
  created.push_back(this);
}

// The group has to know its hidden choice before it hears of this one.
void ToggleEx::whenEnabled() {
  if (group() && !isOn()) ForOthers(*this, true, [this](auto& choice) { group()->add(choice); });
  Super::whenEnabled();
}

// A group without members looks for no other choice.
void ToggleEx::whenDisabled() {
  if (group() && isOn()) ForOthers(*this, false, [this](auto& other) { group()->remove(other); });
  Super::whenDisabled();
}

void DisableToggle::whenCreated() {
  Super::whenCreated();
  toggle->changed.add({this, &DisableToggle::OnValueChanged});
}

void DisableToggle::SetIsOn(bool isOn) {
  toggle->set(isOn);
  OnValueChanged(toggle->isOn());  // which may differ: its group decides
}

void DisableToggle::OnValueChanged(bool isOn) { disabledObj ? DisabledActive(isOn) : DisabledColor(isOn); }
void DisableToggle::DisabledActive(bool isOn) { disabledObj->setActive(!isOn); }
void DisableToggle::DisabledColor(bool isOn) {
  if (toggle->target) toggle->target->color = isOn ? disabledOn : disabledOFF;
}

void ToggleSwitch::OnClickToggle(Ref<Object> clicked) {
  if (clicked != object()) return;
  checkMarkSelf->setActive(true);
  for (auto& other : checkMark) other->setActive(false);
}

void ToggleActivator::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!toggle) return;
  toggle->turned.add({this, &ToggleActivator::OnValueChanged});
  OnValueChanged(toggle->isOn());
}

void ToggleActivator::OnValueChanged(bool isOn) {
  for (auto& target : targets) target->setActive(isOn);
}

COMPONENT(ToggleEx)
COMPONENT(DisableToggle)
COMPONENT(ToggleSwitch)
COMPONENT(ToggleActivator)
