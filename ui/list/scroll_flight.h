#pragma once
#include "engine/engine.h"

// Lets a list fly after a push. It stands beside the scroll view, which begins without slowing down at all, and brakes
// more and more.
class ScrollFlight : public Component {
 public:
  double speed = 0.5;      // by which it brakes more each second
  double minRate = 0.135;  // of its speed, what a list at rest keeps each second
  double maxTime = 2;      // seconds

  void Stop();

  bool pointer(const PointerEvent&) override;
  void eachFrame() override;
  FIELDS(ScrollFlight, Component, speed, minRate, maxTime)

 private:
  std::optional<double> time_;  // since the push
  Ref<ScrollView> View() const { return object()->get<ScrollView>(); }
};
