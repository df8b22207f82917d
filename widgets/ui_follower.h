#pragma once
#include "foundation/types.h"

// Stands where another object stands, each in its own parent.
class UIFollower : public Component {
 public:
  static constexpr int lateOrder = -100;  // before the widgets
  Ref<Object> target;

  void eachFrameLate() override;
  FIELDS(UIFollower, Component, target)
};
