#pragma once
#include "cards/group_item.h"

// The order of groups in lists. Negative: `l` stands first.
int32_t CompareGroups(const GroupControl::Data& l, const GroupControl::Data& r, GroupSortType, bool isFavoriteFirst);

// Some orders list only groups of one kind.
bool IsListed(const GroupControl::Data&, GroupSortType);
