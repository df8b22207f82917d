#pragma once
#include "cards/group_item.h"

// The groups among which the store of backgrounds lets the player choose. `offered`: decks of groups that have offers.
namespace OfferedGroups {

using Groups = std::vector<Shared<GroupItem>>;

// Units give way to the family that they belong to. `all`: the player's list of groups and families.
Groups TopLevel(const Groups& offered, const Groups& all);
Groups UnitsOf(const GroupItem& family, const Groups& offered);
bool Contains(const GroupItem& entry, int32_t groupCode);  // it is that group, or a unit of it

}  // namespace OfferedGroups
