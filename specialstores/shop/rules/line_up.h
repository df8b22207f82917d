#pragma once
#include "foundation/term.h"

// The personal store sells one line-up at a time.
struct LineUps {
  std::optional<int16_t> onSale;  // its code
  DateTime nextStart = DateNone;  // when another one begins; DateNone: none does
};

// `known`: the one that the server sells. Else, of several, the one with the highest code.
LineUps LineUpsAt(const std::map<int16_t, Term>&, DateTime now, std::optional<int16_t> known = {});

// New goods come at midnight, or when the sale ends before that.
DateTime NextFreeRefresh(DateTime now, DateTime saleEnd);
