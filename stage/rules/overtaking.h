#pragma once
#include "app/viewdata/params.h"

// In the weekly league a play can bring headphones: one for each rival that it overtakes.

// How many of them the player gets, so that he owns no more than he may.
int32_t HeadphonesThatFit(int32_t won, int32_t owned, int32_t most);

// What a row of the league's list is when the player stands at `myRank` now. Ranks count from 0.
RankingType RowAfterOvertaking(int32_t rank, int32_t myRank, int32_t overtaken);
