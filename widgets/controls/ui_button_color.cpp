/*
 * Shows the pressed or the default colour by starting a TweenColor on the target. Every change
 * goes through ShowColor, which runs Init first, so a colour can be asked for before whenCreated
 * has run; switching the button off puts the default back at once.
 */
#include "widgets/controls/ui_button_color.h"

COMPONENT(UIButtonColor)

void UIButtonColor::Init() {
  if (std::exchange(isInitDone_, true)) return;
  if (!tweenTarget) tweenTarget = object();
  auto tween = tweenTarget->get<TweenColor>();
  if (!tween) {
    tween = tweenTarget->add<TweenColor>();
    tween->setEnabled(false);  // nothing to show yet
  }
  tween->from = tween->to = defaultColor;
  // Registered with the tween once, at Init; widgets put below these objects later keep their own
  // colour.
  for (auto& group : includeHierarchy)
    if (group)
      for (auto& widget : group->allInChildren<UIWidget>(true)) tween->AddWidget(widget);
}

void UIButtonColor::ShowColor(Color color, bool immediate) {
  Init();
  if (tweenTarget) TweenColor::Begin(tweenTarget, immediate ? 0 : duration, color);
}

void UIButtonColor::PressColor(bool isPressed) {
  ShowColor(isPressed ? pressed : defaultColor, false);
  isPressed_ = isPressed;
}

void UIButtonColor::UpdateColor(bool immediate) { ShowColor(defaultColor, immediate); }

void UIButtonColor::OnPress(bool isPressed) {
  if (enabled()) PressColor(isPressed);
}

Ref<BoxCollider> UIButtonColor::FindCollider() { return collider_ = object()->get<BoxCollider>(); }

void UIButtonColor::whenCreated() {
  Super::whenCreated();
  Init();
}

void UIButtonColor::whenEnabled() {
  Super::whenEnabled();
  FindCollider();
  if (!animLock) OnEnableVirtual();
}

void UIButtonColor::whenDisabled() {
  ShowColor(defaultColor, true);
  Super::whenDisabled();
}
