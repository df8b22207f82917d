#pragma once
#include "rhythm/play_effects.h"

// Keys that play the lanes, for those without a touch screen: each acts as a finger on its lane.
class KeyFingers {
 public:
  void Collect(Lanes::MODE, const PlayEffects&, std::vector<Finger>& into);  // once a frame
  void Forget() { presses_ = {}; }                                           // nobody has listened meanwhile

 private:
  struct Press {
    bool isDown = false;
    bool isEnding = false;  // it was let go in the frame in which it began: that is told in the next one
    int64_t endUs = 0;
    int32_t count = 0;
  };
  std::array<Press, Lanes::laneCount> presses_;
};
