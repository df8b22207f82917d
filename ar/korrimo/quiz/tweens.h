#pragma once
#include "engine/engine.h"

// Short movements of the balance game, in game time. Each ends with whoever started it.
namespace korrimo {

using Step = std::function<void(double part)>;  // 0..1

inline Task Move(double length, Ease way, Step step, double delay = 0) {
  if (delay > 0) co_await seconds(delay);
  for (double passed = 0; passed < length; passed += Time::delta()) {
    step(ease(way, passed / length));
    co_await nextFrame();
  }
  step(1);
}

inline void SetAlpha(const Ref<Graphic>& graphic, double alpha) {
  if (graphic) graphic->color.a = float(alpha);
}
inline Step Fading(Ref<Graphic> graphic, double from, double to) {
  return [=](double part) { SetAlpha(graphic, from + (to - from) * part); };
}
inline Step Fading(Ref<SpriteRenderer> sprite, double from, double to) {
  return [=](double part) {
    if (sprite) sprite->color.a = float(from + (to - from) * part);
  };
}
inline Step Scaling(Ref<Object> object, Vec2 from, Vec2 to) {
  return [=](double part) {
    if (object) object->setLocalScale({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, 1});
  };
}
inline Step Rolling(Ref<Object> object, double from, double to) {  // degrees
  return [=](double part) {
    if (object) object->setLocalRotation(Quat::degrees({0, 0, from + (to - from) * part}));
  };
}

}  // namespace korrimo
