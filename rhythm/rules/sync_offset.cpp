/*
 * Sorts the taps, drops the two widest gaps between neighbours and returns the middle of what is
 * left, limited to 0.2 s either way.
 */
#include "rhythm/rules/sync_offset.h"

std::optional<float> SyncOffset(std::span<const TapTiming> taps) {
  constexpr std::ptrdiff_t taken = 8, mostInvalid = 2;
  constexpr float widestSpread = 0.2f, mostOffset = 0.2f;
  // At least six taps must be valid, so there are five gaps or more and the two erasures below
  // leave some to measure.
  if (taken - std::ranges::count(taps, true, &TapTiming::isValid) > mostInvalid) return std::nullopt;

  std::vector<float> sorted;
  for (auto& tap : taps) sorted.push_back(tap.sec);
  std::ranges::sort(sorted);
  struct Gap {
    float start, end;
    bool operator<(const Gap& other) const {  // what differs by rounding is equal
      return end - start + 1e-5f < other.end - other.start;
    }
  };
  std::vector<Gap> gaps;
  for (size_t i = 1; i < sorted.size(); i++) gaps.push_back({sorted[i - 1], sorted[i]});
  for (int strays = 2; strays > 0; strays--) gaps.erase(std::max_element(gaps.begin(), gaps.end()));

  float first = gaps.front().start, spread = gaps.back().end - first;
  if (spread >= widestSpread) return std::nullopt;
  return std::clamp(first + spread / 2, -mostOffset, mostOffset);
}
