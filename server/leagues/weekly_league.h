#pragma once
#include "server/world.h"

// The weekly league, in which the five best songs of a week count.
namespace standin {

// Gives how many rivals it overtakes. Beside the player's name stands the card of his best song.
int64_t countForWeek(World&, Player&, int64_t music, int64_t score, Json card = {});

// --- What others see of it.
inline constexpr size_t songsThatCount = 5;
inline constexpr int64_t highestClass = 14;
Json& weekOfPlayer(World&, Player&);  // {"class", "room", ...}
Json ownRow(World&, Player&);
Json rowOfRival(World&, const Player& resident, int64_t week, int64_t now);

}  // namespace standin
