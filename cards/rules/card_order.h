#pragma once
#include "cards/card_item.h"

// Orders of cards. Negative: `l` stands first; 0: either may. For Sort and StableSort.

// The better one first, and of equal ones the older.
int32_t CompareBest(const CardItem& l, const CardItem& r);

// The lists of the inventory. The player's leader card (its identifier; -1: none) goes first in the latter two.
int32_t CompareWithNewest(const CardItem& l, const CardItem& r);
int32_t CompareWithHighGrade(const CardItem& l, const CardItem& r, int64_t leaderCard);
int32_t CompareWithLowGrade(const CardItem& l, const CardItem& r, int64_t leaderCard);
