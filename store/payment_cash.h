#pragma once
#include "engine/std.h"

// Currencies, as prices and their icons name them.
struct PaymentCash {
  enum class TYPE : int32_t { Diamond, RhythmPoint, Headphone, QuarvCoin, ArenaCoin, Mic, NONE };
};
