#pragma once
#include "rhythm/rules/track_layout.h"

// A track of the play screen.
class Perspective2dSettings : public Component, public TrackLayout {
 public:
  void whenCreated() override;
  FIELDS(Perspective2dSettings, Component, Top, Bottom, Degree, Count, Acceleration, IsDivide)
};
