#pragma once
#include "cards/card_item.h"
#include "foundation/collections/ordered_map.h"

// Which of the player's cards the inventory lists, and in which order: material and locked ones go first when the
// player wants that, else material comes last.

enum class EXTRACT_TYPE : int32_t {
  All,
  Artist,    // the other cards of an artist
  Material,  // what can be used up to enhance a card
};
enum class SORT_TYPE : int32_t { LowGrade, HighGrade, Newest };

struct CardListWish {
  EXTRACT_TYPE type{};
  const CardItem* card = nullptr;      // the one beside the list, which doesn't stand in it
  int32_t artistCode = -1;             // for a list of an artist; -1: none
  std::optional<int32_t> groupCode{};  // material, and cards of this group alone
  SORT_TYPE sort{};                    // any other value: as they were received
  bool isMaterialFirst = false, isLockFirst = false;
  bool isPrismOnly = false;  // of those that aren't material
  int64_t leaderCard = -1;
};

// Into a list that keeps its memory.
void ListCards(const OrderedMap<int64_t, Shared<CardItem>>& owned, const CardListWish&,
               std::vector<Shared<CardItem>>& list);
