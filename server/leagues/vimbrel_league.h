#pragma once
#include "data/common_control.h"
#include "server/world.h"

// The Vimbrel league, with one song a day.
namespace standin {

int32_t commonValue(World&, CommonCodes, int32_t index);  // prices and bonuses

Json::Array& daysOf(Player&, int64_t week);  // what he has in it: {"code", "score"} for each day that he has played
void countForDay(Player&, int64_t day, int64_t score, int64_t now);

}  // namespace standin
