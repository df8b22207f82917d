#pragma once
#include "engine/math.h"

// How cards stand in the rows of a grid.
struct CardRows {
  Vec2 start, interval;  // the first place; from one to the next
  int32_t columns = 0;   // 0: all stand in one row; -1: in one column

  Vec2 PlaceOf(int32_t index) const;
  static int32_t BelowFirst(int32_t count, int32_t columns);  // rows that so many cards need below the first one
};
