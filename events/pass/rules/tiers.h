#pragma once
#include "engine/std.h"

// Points lead from tier to tier.
struct TierProgress {
  int32_t points = 0, needed = 0;  // within the tier
  float gauge = 0;                 // 0 to 1; a tier that needs nothing is full
};
TierProgress ProgressInTier(int32_t experience, int32_t tierBeginsAt, int32_t tierNeeds);

// The tier whose premium reward is shown in large: with the premium pass the next one that may be, else the highest.
// Without one it stays as it is. 0: none.
struct Highlight {
  int16_t before = 0, current = 1, last = 0;  // tiers
  bool isPremium = false;
};
int16_t HighlightTier(const Highlight&, const std::function<bool(int16_t tier)>& mayBeShown);
