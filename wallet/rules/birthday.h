#pragma once
#include "foundation/types.h"

// A date of birth as it is typed, "20080229". Nothing when it is no such date, before 1900, or still to come.
std::optional<DateTime> ToBirthday(const std::string& typed, DateTime today);

bool IsOlderThan12(DateTime birthday, DateTime today);  // by the years alone
