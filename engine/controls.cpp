#include "engine/controls.h"

#include "engine/kinds.h"

namespace engine {

bool Button::interactable() const { return interactable_; }
void Button::setInteractable(bool value) { interactable_ = value; }
void Button::showState(State, bool) {}
void Button::whenEnabled() { Super::whenEnabled(); }
void Button::whenDisabled() { Super::whenDisabled(); }
bool Button::pointer(const PointerEvent& event) {
  if (event.kind == PointerEvent::Click) click();
  return true;
}
void Button::updateState(bool instant) {
  state_ = !interactable_ ? Disabled : pressed_ ? Pressed : selected_ ? Selected : Normal;
  showState(state_, instant);
}
COMPONENT(Button)

bool Toggle::isOn() const { return on_; }
void Toggle::set(bool on, bool tell) {
  if (std::exchange(on_, on) != on && tell) changed(on);
}
Ref<ToggleGroup> Toggle::group() const { return group_; }
void Toggle::setGroup(Ref<ToggleGroup> group) { group_ = group; }
void Toggle::whenEnabled() { Super::whenEnabled(); }
void Toggle::whenDisabled() { Super::whenDisabled(); }
bool Toggle::pointer(const PointerEvent& event) { return Super::pointer(event); }
void Toggle::showOn(bool) {}
COMPONENT(Toggle)

void ToggleGroup::add(Ref<Toggle> toggle) { toggles_.push_back(toggle); }
void ToggleGroup::remove(Ref<Toggle> toggle) { std::erase(toggles_, toggle); }
const std::vector<Ref<Toggle>>& ToggleGroup::toggles() const { return toggles_; }
Ref<Toggle> ToggleGroup::selected() const { return {}; }
COMPONENT(ToggleGroup)

void Accordion::setHeight(double height) { openHeight_ = height; }
void Accordion::showOn(bool instant) { Super::showOn(instant); }
COMPONENT(Accordion)

float Slider::value() const { return value_; }
void Slider::set(float value, bool tell) {
  if (std::exchange(value_, value) != value && tell) changed(value);
}
void Slider::whenEnabled() { Super::whenEnabled(); }
bool Slider::pointer(const PointerEvent& event) { return Super::pointer(event); }
void Slider::showValue() {}
COMPONENT(Slider)

}  // namespace engine
