#include "themes/rules/preview_places.h"

#include "cards/rules/deck_layout.h"

Vec2 PreviewPlace(int32_t card, int32_t cardCount, bool hasSummary, Vec2 interval) {
  if (cardCount == 2) return {interval.x * (card - 0.5), -50};
  Vec2 place = PlaceOfDeckCard(card, cardCount, hasSummary, interval);
  if (cardCount == 6) place.y = 0;
  return place;
}
