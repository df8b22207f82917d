#pragma once
#include "foundation/types.h"

// When the player last saw a menu, as the device remembers it: "2024/05/31 09:07:00".
std::string ToStamp(DateTime);
DateTime ParseStamp(std::string_view);  // DateNone for what is no such text
