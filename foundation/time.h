#pragma once
#include "foundation/types.h"

// Dates on the server clock's scale: its milliseconds count from 1970-01-01 09:00:00.
namespace TimeExtension {

inline constexpr DateTime UnixBaseTime{621'356'292'000'000'000};

DateTime MsToDateTime(int64_t ms);  // stops at DateNone and DateLast
int64_t DateTimeToUnixTimeMs(DateTime);

}  // namespace TimeExtension
