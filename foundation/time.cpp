#include "foundation/time.h"

using std::chrono::milliseconds;

DateTime TimeExtension::MsToDateTime(int64_t ms) {
  constexpr int64_t beyond = 400'000'000'000'000;  // more than all dates span, and still a TimeSpan
  return UnixBaseTime + milliseconds(std::clamp(ms, -beyond, beyond));
}

int64_t TimeExtension::DateTimeToUnixTimeMs(DateTime date) {
  return std::chrono::floor<milliseconds>(date - UnixBaseTime).count();
}
