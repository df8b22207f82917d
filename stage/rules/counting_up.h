#pragma once
#include <algorithm>
#include <cstdint>

// Numbers that grow before the player's eyes.

// Rows that grow together are equally fast: the largest takes all of `seconds`. So does one that stays empty.
inline double SecondsToCount(int32_t count, int32_t largest, double seconds) {
  return count < 1 ? seconds : double(count) / largest * seconds;
}
inline double ProgressAt(double elapsed, double seconds) {
  return seconds > 0 ? std::clamp(elapsed / seconds, 0.0, 1.0) : 1;
}
inline int32_t CountedUp(int32_t count, double progress) { return progress < 1 ? int32_t(count * progress) : count; }
