#pragma once
#include "server/world.h"

namespace standin {

// Gives the card its number. Nothing: the player has it already.
std::optional<int64_t> addLiveThemeCard(World&, Player&, int64_t code);

}  // namespace standin
