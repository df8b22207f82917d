/*
 * Compares two groups for a list and tells whether a group belongs in it at all. Both go by the
 * same sort type, so a filter decides which groups are listed and also their order.
 */
#include "cards/rules/group_order.h"

int32_t CompareGroups(const GroupControl::Data& l, const GroupControl::Data& r, GroupSortType type,
                      bool isFavoriteFirst) {
  // Has to exceed the differences of the indices below: a favorite `l` against another `r` gives
  // -10000, which puts `l` first.
  constexpr int32_t farAhead = 10000;
  int32_t favorites = isFavoriteFirst ? farAhead * (int32_t(r.IsFavorite) - int32_t(l.IsFavorite)) : 0;
  switch (type) {
    case GroupSortType::GROUP_DEBUT_DATE:
      return favorites + r.OrderIndexDebutDate() - l.OrderIndexDebutDate();
    case GroupSortType::GROUP_DEBUT_DATE_OLD:
      return favorites + l.OrderIndexDebutDate() - r.OrderIndexDebutDate();
    case GroupSortType::FILTER_OFTEN_PLAY:
      return favorites + r.OrderIndexMyOftenPlay - l.OrderIndexMyOftenPlay;
    default:
      return favorites + l.OrderIndexAlphabet() - r.OrderIndexAlphabet();
  }
}

bool IsListed(const GroupControl::Data& group, GroupSortType type) {
  switch (type) {
    case GroupSortType::FILTER_SOLO:
      return group.GroupType() == GROUP_TYPE::SOLO;
    case GroupSortType::FILTER_GROUP:
      return group.GroupType() == GROUP_TYPE::GROUP;
    case GroupSortType::FILTER_OFTEN_PLAY:
      // -1 marks a group without a place in this order.
      return group.OrderIndexMyOftenPlay != -1;
    default:
      return true;
  }
}
