/*
 * Works out how far the experience fills a tier, and which tier's premium reward is to be shown in
 * large.
 */
#include "events/pass/rules/tiers.h"

TierProgress ProgressInTier(int32_t experience, int32_t tierBeginsAt, int32_t tierNeeds) {
  // With 250 experience, a tier that begins at 200 and needs 100 gives 50 points and a gauge of
  // 0.5.
  int32_t points = experience - tierBeginsAt;
  float gauge = tierNeeds <= points ? 1 : std::max(float(points) / float(tierNeeds), 0.f);
  return {std::min(points, tierNeeds), tierNeeds, gauge};
}

int16_t HighlightTier(const Highlight& h, const std::function<bool(int16_t)>& mayBeShown) {
  if (h.current < h.before) return h.before;
  // At tier 7 of 10 the search runs from 8 up to 10; at 10 of 10 it runs down from 10.
  if (h.isPremium && h.current != h.last) {
    for (int32_t tier = h.current + 1; tier <= h.last; tier++)
      if (mayBeShown(int16_t(tier))) return int16_t(tier);
  } else {
    for (auto tier = h.last; tier >= 1; tier--)
      if (mayBeShown(tier)) return tier;
  }
  return h.before;
}
