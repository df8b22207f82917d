#pragma once
#include "foundation/types.h"

// A date by a pattern of the text tables: "yyyy.MM.dd HH:mm" is "2024.02.29 23:05". One letter alone is a number
// without leading zeros, "yy" the year's last two digits; all other characters stand as they are.
std::string DateText(DateTime, std::string_view pattern);
