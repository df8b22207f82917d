#pragma once
#include "engine/std.h"

// The gifts of a day for the time played. Steps count from 1.
int32_t ReachedStep(std::span<const int32_t> minutes, const std::vector<bool>& taken,
                    int32_t seconds);  // the highest one that can be taken; 0: none

// Seconds that were played today. Only whole minutes are stored, as a preference is slow to write.
struct PlayedTime {
  int32_t stored = 0, pending = 0;
  int32_t Sum() const { return stored + pending; }
  void AddSecond(int32_t most);
  void StoreMinutes();
};
