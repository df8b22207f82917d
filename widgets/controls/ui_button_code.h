#pragma once
#include "ui/ports.h"

// A button whose area is a plain rectangle. Who reads touches itself tests them against it.
class UIButtonCode : public Component, public ITouchRect {
 public:
  bool isDynamic = false;  // the collider changes: it is measured whenever the button is switched on
  Rect rect;               // in its parent's space

  Ref<BoxCollider> ButtonCollider() const { return collider_; }
  void SetButtonCollider(Ref<BoxCollider>);  // takes over its area
  void SetRect(double x, double y) override;

  void whenEnabled() override;
  FIELDS(UIButtonCode, Component, isDynamic, rect)

 private:
  Ref<BoxCollider> collider_;
};
