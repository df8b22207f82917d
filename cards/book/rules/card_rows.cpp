#include "cards/book/rules/card_rows.h"

Vec2 CardRows::PlaceOf(int32_t index) const {
  int32_t column = columns > 0 ? index % columns : columns == 0 ? index : 0;
  int32_t row = columns > 0 ? index / columns : columns == 0 ? 0 : -index;
  return {start.x + interval.x * float(column), start.y + interval.y * float(row)};
}

int32_t CardRows::BelowFirst(int32_t count, int32_t columns) {
  if (columns == 0) return 0;
  return (count - 1) / columns;
}
