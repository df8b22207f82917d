/*
 * Lets the distance to the target shrink exponentially and switches itself off on arrival.
 */
#include "widgets/kit/spring_motion.h"

COMPONENT(SpringMotion)

Ref<SpringMotion> SpringMotion::Start(Ref<Object> object, Vec3 localPosition, double strength) {
  auto spring = object->get<SpringMotion>();
  if (!spring) spring = object->add<SpringMotion>();
  spring->target = localPosition;
  spring->strength = float(strength);
  spring->setEnabled(true);
  return spring;
}

void SpringMotion::eachFrame() {
  constexpr double near = 0.01;
  Vec3 rest = target - object()->localPosition();
  // At strength 10, 0.1 s leave e^-1, about 37 percent, of the way, whether in one step or in two.
  rest = rest * std::exp(-strength * Time::unscaledDelta());
  if (length(rest) < near) {
    rest = {};
    setEnabled(false);
  }
  object()->setLocalPosition(target - rest);
}
