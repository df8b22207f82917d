#pragma once
#include "engine/std.h"

// Pays from a balance: the paid part first, then the free one. `amount` is left with what wasn't covered.
void CalcDecrease(int32_t& amount, int32_t& free, int32_t& paid);

// What somebody holds after getting more. Like the server's numbers, it stops at the largest.
inline int32_t Increased(int32_t held, int32_t more) {
  return int32_t(std::clamp<int64_t>(int64_t(held) + more, INT32_MIN, INT32_MAX));
}
