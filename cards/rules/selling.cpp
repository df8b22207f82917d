/*
 * Finds what bars a single sale and picks cards for a bulk sale, which asks for the same bars
 * first and then applies the limits in `sale`.
 */
#include "cards/rules/selling.h"

SaleBar WhyNotSold(const CardItem& card, int64_t leaderCard) {
  if (card.IsEquip()) return SaleBar::Equipped;
  if (card.IsLock()) return SaleBar::Locked;
  if (card.ObjectID() == leaderCard) return SaleBar::Leader;
  return SaleBar::None;
}

bool IsInBulkSale(const CardItem& card, const BulkSale& sale, int64_t leaderCard) {
  if (WhyNotSold(card, leaderCard) != SaleBar::None) return false;
  if (card.IsMaterialCard() || card.IsUnAvailableCard()) return false;
  if (card.Grade() > sale.maxGrade || card.Level() > sale.maxLevel) return false;
  if (card.IsPrism() && !sale.isPrism) return false;
  // A card without a theme counts as limited here, so it needs `limitedTheme`.
  bool isUnlimited = card.Card->Theme && !card.Card->Theme->IsLimitedTheme();
  return isUnlimited || sale.limitedTheme;
}
