#pragma once
#include "engine/std.h"

// One tap of the calibration.
struct TapTiming {
  float sec = 0;         // negative: early
  bool isValid = false;  // near enough to its note to tell anything
};

// By how much the player taps late, from the taps of one run. None: they lie too far apart, or too few are valid.
std::optional<float> SyncOffset(std::span<const TapTiming>);
