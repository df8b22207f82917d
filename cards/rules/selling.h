#pragma once
#include "cards/card_item.h"

// What keeps a card from being sold.
enum class SaleBar { None, Equipped, Locked, Leader };
SaleBar WhyNotSold(const CardItem&, int64_t leaderCard);  // -1: nobody leads

// Many cards are sold at once by what they are. Material and cards that fit no deck stay.
struct BulkSale {
  CardGrade maxGrade{};
  int32_t maxLevel = 1;
  bool limitedTheme = false, isPrism = false;  // these, too

  static constexpr size_t Most = 100;  // cards in one sale
};
bool IsInBulkSale(const CardItem&, const BulkSale&, int64_t leaderCard);
