#include "cards/rules/card_tiers.h"

#include "engine/std.h"

namespace {

// An operator can set any number, also 0; and the least number of all has no quotient by -1.
int32_t Quotient(int32_t a, int32_t b) { return b == 0 ? 0 : int32_t(int64_t(a) / b); }

}  // namespace

int32_t ScoreRCard(int32_t score, int32_t least) { return score > least ? score - least : -1; }

int32_t ScoreRCardTier(int32_t score, int32_t least, int32_t range) {
  return score > least ? Quotient(score - least - 1, range) + 1 : 0;
}

float ModRCardTierValue(int32_t above, int32_t range) {
  if (range == 0) return float(above);
  return float((int64_t(above) - 1) % range + 1);
}

int32_t LevelRCardTier(int32_t level, int32_t range) { return Quotient(level - 1, range) + 1; }

float FillOfRCardTier(float score, int32_t least, int32_t range) {
  float above = score - float(least);
  if (above <= 0 || range <= 0) return 0;
  return std::min((std::fmod(above - 1, float(range)) + 1) / float(range), 1.f);
}

int16_t GetTensDigit(int32_t score) {
  int32_t beyond = int16_t(score) % 10;
  return int16_t(beyond == 0 ? score : score - beyond + 10);
}
