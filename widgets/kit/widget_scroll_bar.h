#pragma once
#include "widgets/ui_widget.h"

// A knob on a bar. Touch the bar and the knob comes there; drag it and it follows.
class WidgetScrollBar : public Component {
 public:
  enum Direction : int { Horizontal, Vertical };  // from the left, or from above

  Ref<UIWidget> background, knob;
  Direction direction = Horizontal;
  Event<> changed, released;  // the value, by whomever; the touch on the bar has ended

  double Value() const { return value_; }  // 0..1
  void SetValue(double);                   // moves the knob
  double Alpha() const { return background ? background->color.a : 1; }
  void SetAlpha(double);

  // Told by the input camera.
  void OnPress(bool isPressed);
  void OnDrag(Vec2 delta);

  void whenFirstFrame() override;
  FIELDS(WidgetScrollBar, Component, background, knob, direction, changed, released, value_, OnPress, OnDrag)

 private:
  double value_ = 0;
  void PlaceKnob();
  void FollowTouch();
};
