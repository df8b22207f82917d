#pragma once
#include <cstddef>

struct CardRows {
  size_t upper = 0, lower = 0;
};

// Cards that don't fit into one row of so many slots stand in two, the longer one above.
constexpr CardRows SplitInRows(size_t cards, size_t slots) {
  return cards <= slots ? CardRows{cards, 0} : CardRows{(cards + 1) / 2, cards / 2};
}
