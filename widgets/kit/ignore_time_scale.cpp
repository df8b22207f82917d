/*
 * Measures unscaled time in whole milliseconds: after 16.7 ms it returns 0.016, and 0.7 ms stay
 * for the next call.
 */
#include "widgets/kit/ignore_time_scale.h"

COMPONENT(IgnoreTimeScale)

void IgnoreTimeScale::whenEnabled() {
  Super::whenEnabled();
  countedTo_.reset();
  delta_ = 0;
}

double IgnoreTimeScale::UpdateRealTimeDelta() {
  int64_t now = std::llround(Time::unscaledNow() * 1e6);
  int64_t from = countedTo_.value_or(now);
  int64_t milliseconds = (now - from) / 1000;  // the rest counts next time
  countedTo_ = from + milliseconds * 1000;
  return delta_ = double(milliseconds) / 1000;
}
