#pragma once
#include "data/common_control.h"
#include "server/world.h"

// The weekly league, in which the five best songs of a week count, and the Vimbrel league with one song a day.
namespace standin {

int32_t commonValue(World&, CommonCodes, int32_t index);  // prices and bonuses of the Vimbrel league

std::pair<int64_t, int32_t> weekAndDay(int64_t unixMs);  // the day from 1, Monday, to 7, by the server's clock
// Gives how many rivals it overtakes. Beside the player's name stands the card of his best song.
int64_t countForWeek(World&, Player&, int64_t music, int64_t score, Json card = {});
void countForDay(Player&, int64_t day, int64_t score, int64_t now);  // in the Vimbrel league

}  // namespace standin
