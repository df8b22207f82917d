/*
 * Picks the cards that may come out of a pack, sorts them, and tells where groups and themes
 * begin. WhatBegins looks only at the card before, so it needs the order that PreviewCards gives.
 */
#include "store/packs/rules/preview_cards.h"

namespace {

bool MayBeInside(const CardControl::Data& card, const CardPackYearControl::Data* kind) {
  if (!card.Theme || card.Theme->IsLimitedTheme() || card.IsMaterial()) return false;
  if (!card.IsGetCard || card.Percentage() <= 0) return false;
  return !kind || std::ranges::count(kind->ThemeList, card.ThemeCode()) > 0;
}

// Themes count less than groups, as long as their codes are below 100,000.
std::pair<int64_t, int32_t> PlaceOf(const Shared<CardControl::Data>& card) {
  // Group index 3 and theme code 250 give 300,250. The factor has 64 bits, since an index of
  // 30,000 would already overflow 32.
  return {(card->Group ? card->Group->Index() : 0) * int64_t(100'000) + card->ThemeCode(),
          card->Artist ? card->Artist->Index() : 0};
}

}  // namespace

CardControl::DataList PreviewCards(const OrderedMap<int32_t, Shared<CardControl::Data>>& all,
                                   const CardPackYearControl::Data* kind) {
  CardControl::DataList cards;
  for (auto& [code, card] : all)
    if (MayBeInside(*card, kind)) cards.push_back(card);
  std::ranges::stable_sort(cards, {}, &PlaceOf);
  return cards;
}

CardBegins WhatBegins(const CardControl::DataList& cards, size_t card) {
  if (card == 0 || cards[card]->GroupCode() != cards[card - 1]->GroupCode()) return CardBegins::Group;
  return cards[card]->ThemeCode() == cards[card - 1]->ThemeCode() ? CardBegins::Nothing : CardBegins::Theme;
}
