/*
 * Turns the button's collider on or off and fades to the matching colour; the collider itself
 * holds the state.
 */
#include "widgets/controls/ui_button.h"

COMPONENT(UIButton)

void UIButton::Enable(bool value, bool immediate) {
  auto collider = ButtonCollider() ? ButtonCollider() : FindCollider();
  // Same state: no new fade.
  if (!collider || collider->enabled() == value) return;
  collider->setEnabled(value);
  ShowColor(value ? defaultColor : disabledColor, immediate);
}

void UIButton::OnEnableVirtual() { ShowColor(IsEnabled() ? defaultColor : disabledColor, true); }

void UIButton::OnPress(bool isPressed) {
  if (IsEnabled()) Super::OnPress(isPressed);
}
