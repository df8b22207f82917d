#pragma once
#include "rhythm/play_effects.h"

// Keys that play the lanes, for those without a touch screen: each acts as a finger on its lane.
class KeyFingers {
 public:
  static std::string_view KeysOf(Lanes::MODE);  // in the order of the lanes; a blank is the space bar
  void Collect(Lanes::MODE, const PlayEffects&, std::vector<Finger>& into);  // once a frame
  void Forget();  // nobody has listened meanwhile: the keys that are down next time are held, not pressed

 private:
  struct Press {
    bool isDown = false;
    std::optional<int64_t> endUs;  // it was let go in the frame in which it began: that is told in the next one
  };
  struct Fingers {  // of one key: a new press is a new finger, while the last one still lifts
    std::array<Press, 2> presses;
    size_t latest = 0;
  };
  std::array<Fingers, Lanes::laneCount> lanes_;
  bool hasForgotten_ = false;
  void CollectKey(Key, int32_t lane, Vec2 place, std::vector<Finger>& into);
};
