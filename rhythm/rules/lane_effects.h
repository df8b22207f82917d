#pragma once
#include "engine/engine.h"

// What items of a music battle do to the lanes: their notes come faster or slower, or fade in late or out early.
class LaneEffects {
 public:
  enum class LANE_EFFECT : int32_t { SPEED_UP, SPEED_DOWN, FADE_IN, FADE_OUT, NONE };
  LANE_EFFECT Speed = LANE_EFFECT::NONE, Fade = LANE_EFFECT::NONE;

  void Open();  // with the battle's values
  void Update(double deltaSec);

  float addSpeed = 0;   // seconds that a note is longer in sight
  float fadeValue = 0;  // -1..1
  // The part of the lanes that is seen: middle and size, as a panel clips.
  Vec4 ClipRange(const Vec4& usual) const;

 private:
  struct Range {
    float down, up;
  };
  std::array<Range, 2> addSpeedRange_{
      {{4.3f, -1.3f}, {4.5f, -1.5f}}
  };  // by the item's level
};
