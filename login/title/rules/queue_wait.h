#pragma once
#include "foundation/types.h"

// What the login queue's answer leads to.
enum class QueueWait {
  Refused,    // the game ends
  Countdown,  // in a popup
  Short       // only the wheel turns
};
struct QueueLimits {
  int32_t popupSkipTime, maxWaitTime;  // seconds
};
QueueWait WaitFor(double waitSeconds, QueueLimits);

// "2 min" or, in the last minute, "59 s"; the formats hold {0}.
std::string RemainingTimeText(TimeSpan, std::string_view minutes, std::string_view seconds);
