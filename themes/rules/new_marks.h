#pragma once
#include "engine/std.h"

// Which of the owned cards are marked as new. `seen`: what the device knows from before. A device that knows nothing
// yet marks all, later only the first one that it doesn't know.
std::vector<int16_t> NewLiveThemeCards(std::span<const int16_t> owned, std::span<const int16_t> seen);
