#include "themes/rules/page_places.h"

namespace {
constexpr double gap = 12;
}

PagePlaces PlacesOnPage(size_t cards, Vec2 page, Vec2 card) {
  PagePlaces best{.scale = 0, .places = {}};
  size_t rows = 0;
  for (size_t i = 1; i <= cards; ++i) {
    auto across = double((cards + i - 1) / i), up = double(i);
    double scale =
        std::min((page.x - gap * (across - 1)) / (card.x * across), (page.y - gap * (up - 1)) / (card.y * up));
    if (scale > best.scale) best.scale = scale, rows = i;
  }
  for (size_t row = 0, left = cards; row < rows; ++row) {
    size_t inRow = (left + rows - row - 1) / (rows - row);  // the upper rows hold more
    for (size_t i = 0; i < inRow; ++i)
      best.places.push_back({(double(i) - double(inRow - 1) / 2) * (card.x * best.scale + gap),
                             (double(rows - 1) / 2 - double(row)) * (card.y * best.scale + gap)});
    left -= inRow;
  }
  return best;
}
