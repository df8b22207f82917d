/*
 * Finds the first reason why a card can't be exchanged, by looking through all cards for the same
 * artist with another theme.
 */
#include "cards/rules/theme_exchange.h"

#include "cards/inventory_control.h"

ExchangeBar WhyNotExchanged(const CardItem& item, int32_t themeChangers,
                            const OrderedMap<int32_t, Shared<CardControl::Data>>& all) {
  if (themeChangers < 1) return ExchangeBar::NoChanger;
  auto& card = *item.Card;
  bool hasOther = false, hasExchanged = false;
  for (auto& [code, other] : all) {
    if (other->ArtistCode() != card.ArtistCode() || other->ThemeCode() == card.ThemeCode()) continue;
    hasOther = true;
    // One such card with a theme percentage of at least 1 is enough; a missing percentage counts
    // as 0.
    hasExchanged |= other->Theme && other->Theme->ThemePercentage().value_or(0) >= 1;
  }
  if (!hasOther) return ExchangeBar::NoOtherTheme;
  if (!hasExchanged) return ExchangeBar::NoExchangedTheme;
  if (card.GroupCode() == InventoryControl::NotAvailableGroupCode) return ExchangeBar::NoGroupMember;
  return ExchangeBar::None;
}
