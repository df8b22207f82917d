#pragma once
#include "foundation/types.h"

// Changes something evenly within a given time, also while the game stands still: buttons answer in the pause menu.
class TweenBase : public Component {
 public:
  float duration = 1;  // seconds
  float factor = 0;    // how far it has come, 0..1

  void Play(bool forward);
  virtual void Apply(double factor) = 0;

  // Runs the object's tween of this kind from its beginning; adds it when there is none. `prepare` gets it first. With
  // a duration of 0 or less the end is there at once.
  template <std::derived_from<TweenBase> T, class Prepare>
  static Ref<T> Start(Ref<Object> object, double duration, Prepare&& prepare) {
    auto tween = object->get<T>();
    if (!tween) tween = object->add<T>();
    prepare(*tween);
    tween->Restart(duration);
    return tween;
  }
  template <std::derived_from<TweenBase> T>
  static Ref<T> Start(Ref<Object> object, double duration) {
    return Start<T>(object, duration, [](T&) {});
  }

  void eachFrame() override;
  FIELDS(TweenBase, Component, duration, factor)

 private:
  bool forward_ = true;
  void Restart(double duration);
};
