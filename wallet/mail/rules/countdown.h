#pragma once
#include "foundation/types.h"

// The time that is left, in its two largest units.
struct TimeLeft {
  int32_t days = 0, hours = 0, minutes = 0, seconds = 0;
  explicit TimeLeft(TimeSpan);
};
