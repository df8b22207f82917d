#pragma once
#include "widgets/controls/tween_color.h"

// Tints an object while it is pressed.
class UIButtonColor : public Component {
 public:
  Ref<Object> tweenTarget;                    // unset: its own object
  std::vector<Ref<Object>> includeHierarchy;  // all widgets below these take the same colour
  Color defaultColor, pressed{0.5, 0.5, 0.5};
  float duration = 0.2f;  // seconds that a change takes
  bool animLock = false;  // a clip owns the colour: it is left alone when the button is switched on

  bool IsPressed() const { return isPressed_; }
  void PressColor(bool isPressed);  // also for those who read touches themselves
  void UpdateColor(bool immediate);
  Ref<BoxCollider> ButtonCollider() const { return collider_; }

  virtual void OnPress(bool isPressed);  // told by the input camera

  void whenCreated() override;
  void whenEnabled() override;
  void whenDisabled() override;
  FIELDS(UIButtonColor, Component, tweenTarget, includeHierarchy, defaultColor, pressed, duration, animLock, OnPress)

 protected:
  virtual void OnEnableVirtual() {}
  void ShowColor(Color, bool immediate);
  Ref<BoxCollider> FindCollider();

 private:
  bool isInitDone_ = false, isPressed_ = false;
  Ref<BoxCollider> collider_;
  void Init();
};
