#pragma once
#include "foundation/types.h"

// Draws an object to a place, quickly at first and then ever more slowly, also while the game stands still.
class SpringMotion : public Component {
 public:
  Vec3 target;  // in its parent
  float strength = 10;

  static Ref<SpringMotion> Start(Ref<Object>, Vec3 localPosition, double strength);
  void eachFrame() override;
  FIELDS(SpringMotion, Component, target, strength)
};
