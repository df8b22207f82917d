#include "events/attendance/rules/playtime_steps.h"

int32_t ReachedStep(std::span<const int32_t> minutes, const std::vector<bool>& taken, int32_t seconds) {
  for (size_t step = minutes.size(); step > 0; step--) {
    bool isTaken = step > taken.size() || taken[step - 1];
    if (!isTaken && minutes[step - 1] * 60 <= seconds) return int32_t(step);
  }
  return 0;
}

void PlayedTime::AddSecond(int32_t most) {
  if (Sum() < most)
    pending++;
  else if (Sum() > most)
    stored = most, pending = 0;
}

void PlayedTime::StoreMinutes() {
  stored += pending / 60 * 60;
  pending %= 60;
}
