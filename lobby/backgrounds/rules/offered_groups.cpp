#include "lobby/backgrounds/rules/offered_groups.h"

namespace {

using OfferedGroups::Groups;

void AddOnce(Groups& groups, const Shared<GroupItem>& group) {
  if (std::ranges::find(groups, group) == groups.end()) groups.push_back(group);
}
Groups Sorted(Groups groups) {
  std::ranges::stable_sort(groups, {}, [](auto& group) { return group->Group->Index(); });
  return groups;
}

}  // namespace

Groups OfferedGroups::TopLevel(const Groups& offered, const Groups& all) {
  Groups top;
  for (auto& group : offered) {
    if (group->Group->MajorGroupCode() < 1) {
      AddOnce(top, group);
      continue;
    }
    for (auto& family : all)
      if (family->FindSubGroupItem(group->Code())) AddOnce(top, family);
  }
  return Sorted(std::move(top));
}

Groups OfferedGroups::UnitsOf(const GroupItem& family, const Groups& offered) {
  Groups units;
  for (auto& unit : family.SubGroupList)
    if (std::ranges::any_of(offered, [&](auto& group) { return group->Code() == unit->Code(); })) units.push_back(unit);
  return Sorted(std::move(units));
}

bool OfferedGroups::Contains(const GroupItem& entry, int32_t groupCode) {
  return entry.Code() == groupCode || entry.FindSubGroupItem(groupCode);
}
