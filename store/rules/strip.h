#pragma once
#include "engine/std.h"

// The store's list scrolls sideways. Each of its columns holds one wide product, or two narrow ones above each other.
// The wide ones come first.
struct Strip {
  enum Place { Whole, Upper, Lower };  // in a column

  int32_t wide = 0, narrow = 0;  // products

  int32_t Columns() const { return wide + (narrow + 1) / 2; }
  std::optional<int32_t> ProductAt(int32_t column, Place place) const {  // nothing: it stays empty
    bool isWide = column < wide;
    if (isWide != (place == Whole)) return std::nullopt;
    int32_t product = isWide ? column : 2 * column + (place == Lower) - wide;
    return product < wide + narrow ? std::optional(product) : std::nullopt;
  }
};
