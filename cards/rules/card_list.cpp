#include "cards/rules/card_list.h"

#include "cards/rules/card_order.h"
#include "cards/rules/materials.h"
#include "foundation/collections/sort.h"

namespace {

bool IsOfType(const CardItem& card, const CardListWish& wish) {
  if (wish.type == EXTRACT_TYPE::All) return true;
  if (wish.card && card.ObjectID() == wish.card->ObjectID()) return false;
  if (wish.type == EXTRACT_TYPE::Artist) return wish.artistCode != -1 && card.Card->ArtistCode() == wish.artistCode;
  return wish.card && IsMaterialFor(card, *wish.card);
}

bool IsListed(const CardItem& card, const CardListWish& wish) {
  if (!IsOfType(card, wish)) return false;
  if (card.IsMaterialCard()) return true;
  bool isOfGroup = !wish.groupCode || card.Card->GroupCode() == wish.groupCode;
  return isOfGroup && (!wish.isPrismOnly || card.IsPrism());
}

int32_t Block(const CardItem& card, const CardListWish& wish) {
  if (card.IsMaterialCard()) return wish.isMaterialFirst ? 0 : 3;
  return wish.isLockFirst && card.IsLock() ? 1 : 2;
}

int32_t CompareBySort(const CardItem& l, const CardItem& r, const CardListWish& wish) {
  switch (wish.sort) {
    case SORT_TYPE::LowGrade:
      return CompareWithLowGrade(l, r, wish.leaderCard);
    case SORT_TYPE::HighGrade:
      return CompareWithHighGrade(l, r, wish.leaderCard);
    case SORT_TYPE::Newest:
      return CompareWithNewest(l, r);
  }
  return 0;
}

}  // namespace

void ListCards(const OrderedMap<int64_t, Shared<CardItem>>& owned, const CardListWish& wish,
               std::vector<Shared<CardItem>>& list) {
  list.clear();
  for (auto& [id, card] : owned)
    if (IsListed(*card, wish)) list.push_back(card);
  StableSort(list, [&wish](auto& l, auto& r) {
    int32_t blocks = Block(*l, wish) - Block(*r, wish);
    return blocks ? blocks : CompareBySort(*l, *r, wish);
  });
}
