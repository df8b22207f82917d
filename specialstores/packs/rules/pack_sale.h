#pragma once
#include "engine/std.h"

// What the player can do with an artist pack in the store.
enum class PackSale {
  Owned,      // use it
  OnlyShown,  // nothing
  Coming,     // wait for it
  Open,       // buy it
  Running,    // the same, for some time
  Ended,
};

// Times are milliseconds; 0 is no bound.
PackSale SaleOf(bool isOwned, bool isOnlyShown, int64_t start, int64_t end, int64_t now);
