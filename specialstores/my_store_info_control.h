#pragma once
#include "engine/std.h"

// The player's personal store, with goods that change.
class MyStoreInfoControl {
 public:
  static void GetMyStoreInfo(std::function<void(int32_t result)>);  // -6050: there is none now
};
