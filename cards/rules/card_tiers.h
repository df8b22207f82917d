#pragma once
#include <cstdint>

// The scores of R cards begin where those of the other grades end, and count in tiers: with 10 points each, 101 to 110
// are tier 1, 111 to 120 tier 2.

int32_t ScoreRCard(int32_t score, int32_t least);  // above `least`; -1: it doesn't reach that far
int32_t ScoreRCardTier(int32_t score, int32_t least, int32_t range);
float ModRCardTierValue(int32_t above, int32_t range);  // the place within the tier, from 1
int32_t LevelRCardTier(int32_t level, int32_t range);

// How full the gauge of a tier is, 0 to 1, while a score runs through it.
float FillOfRCardTier(float score, int32_t least, int32_t range);
int16_t GetTensDigit(int32_t score);  // at which the tier is full: the next multiple of ten
