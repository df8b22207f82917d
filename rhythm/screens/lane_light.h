#pragma once
#include "rhythm/screens/perspective2d_settings.h"

// Spreads the poly sprite beside it over one lane of the track. Its picture shows the lane as it comes straight towards
// the player: narrow at the top, and as wide as the picture at its lower end.
class LaneLight : public Component {
 public:
  Ref<Perspective2dSettings> track;
  int32_t lane = 0;
  float to = 1;  // how far it comes down the track

  void whenFirstFrame() override;
  FIELDS(LaneLight, Component, track, lane, to)
};
