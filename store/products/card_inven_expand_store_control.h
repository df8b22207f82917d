#pragma once
#include "engine/std.h"

// More room in the card inventory.
class CardInvenExpandStoreControl {
 public:
  static int32_t MaxExpandCount();  // steps on sale
};
