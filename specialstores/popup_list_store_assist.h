#pragma once
#include "engine/std.h"
#include "net/enums.h"

// Offers that open by themselves, unless the player has closed them for today.
class PopupListStoreAssist {
 public:
  static void Open(std::function<void()> closed, AttendanceType);
};

struct PopupListStoreControl {
  static inline bool IsBuy = false;  // one was bought there
  static bool IsBuyCountCheck();     // something is left to buy
};
