/*
 * Keeps a value, the place of a knob and the listeners in step. Touches go through FollowTouch
 * into SetValue, which clamps, moves the knob and then raises `changed`, so code and fingers take
 * the same path.
 */
#include "widgets/kit/widget_scroll_bar.h"

#include "widgets/ui_camera.h"

COMPONENT(WidgetScrollBar)

void WidgetScrollBar::SetValue(double value) {
  value = clamp01(value);
  // An unchanged value ends here, so a listener of `changed` that sets it again starts no endless
  // round.
  if (std::exchange(value_, value) == value) return;
  PlaceKnob();
  changed();
}

void WidgetScrollBar::SetAlpha(double alpha) {
  for (auto& widget : {background, knob})
    if (widget) widget->color.a = float(alpha);
}

void WidgetScrollBar::whenFirstFrame() {
  Super::whenFirstFrame();
  PlaceKnob();
}

// --- The bar's own space goes from 0 to 1, like the value: the knob stands beside it, so its place is counted there.

void WidgetScrollBar::PlaceKnob() {
  if (!background || !knob) return;
  Vec2 start = background->PivotOffset();
  // With a pivot offset of (-0.5, 0.5) and a value of 0.25, the knob of a horizontal bar comes to
  // (-0.25, 0).
  Vec2 middle = direction == Horizontal ? Vec2{start.x + value_, start.y - 0.5} : Vec2{start.x + 0.5, start.y - value_};
  Vec3 place = background->object()->toWorld().point(middle);
  knob->object()->setPosition({place.x, place.y, knob->object()->position().z});
}

void WidgetScrollBar::FollowTouch() {
  if (!background || !UICamera::currentCamera) return;
  Vec3 touch = background->object()->toLocal().point(UICamera::currentCamera->toWorld(UICamera::lastTouchPosition));
  Vec2 start = background->PivotOffset();
  SetValue(direction == Horizontal ? touch.x - start.x : start.y - touch.y);
}

void WidgetScrollBar::OnPress(bool isPressed) {
  if (isPressed && enabled()) FollowTouch();
  if (!isPressed) released();
}
void WidgetScrollBar::OnDrag(Vec2) {
  if (enabled()) FollowTouch();
}
