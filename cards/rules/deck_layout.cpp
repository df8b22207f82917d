#include "cards/rules/deck_layout.h"

Vec2 PlaceOfDeckCard(int32_t card, int32_t cardCount, bool hasSummary, Vec2 interval) {
  auto x = float(interval.x), y = float(interval.y);
  auto centred = [&](int32_t place, int32_t count) { return x * (float(place) - float(count - 1) / 2); };

  if (cardCount >= 3 && cardCount <= 6) {
    constexpr float height = -50;
    if (!hasSummary) return {centred(card, cardCount), height};
    // Each label stands above a card of three, and above a pair of four.
    if (cardCount == 3) x += 10;
    float gap = cardCount != 4 ? 0 : card < 2 ? -16 : 16;
    return {centred(card, cardCount) + gap, height};
  }
  if (cardCount >= 7 && cardCount <= 14) {
    int32_t upper = (cardCount + 1) / 2;
    int32_t row = card / upper;
    float shift = cardCount < 13 ? 0 : x / 2 - 45;
    return {centred(card % upper, row == 0 ? upper : cardCount - upper) + shift, y * float(row)};
  }
  return {};
}

float PlaceOfDeckSummary(int32_t label, int32_t labelCount, float interval) {
  if (labelCount == 2) return (interval + 6) * float(2 * label - 1);
  if (labelCount == 3) return interval * float(label - 1);
  return 0;
}
