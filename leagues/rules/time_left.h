#pragma once
#include "foundation/types.h"

// "06:14:00:09": days, hours, minutes and seconds until a league's week ends.
inline std::string DaysToSeconds(TimeSpan left) {
  auto seconds = std::max<int64_t>(left / std::chrono::seconds(1), 0);
  return fmt::format("{:02}:{:02}:{:02}:{:02}", seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}
