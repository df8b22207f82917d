#pragma once
#include "engine/std.h"

// What is wrong with a name that the player types. The server has the last word.
enum class NicknameFault { None, Empty, Length, Space };

NicknameFault WhyNotNickname(std::string_view typed, int32_t least, int32_t most);
// What stays of it when the player leaves the field, before the letters are filtered.
std::string CutNickname(const std::string& typed, int32_t most);
