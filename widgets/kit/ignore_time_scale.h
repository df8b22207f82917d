#pragma once
#include "foundation/types.h"

// Base of what moves on while the game stands still: counts the time between its frames.
class IgnoreTimeScale : public Component {
 public:
  double RealTimeDelta() const { return delta_; }  // seconds, as counted last
  double UpdateRealTimeDelta();                    // since the last call; 0 at the first one after it was enabled
  void whenEnabled() override;
  FIELDS(IgnoreTimeScale, Component)

 private:
  std::optional<int64_t> countedTo_;  // microseconds
  double delta_ = 0;
};
