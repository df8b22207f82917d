#pragma once
#include "foundation/types.h"

// The player's personal store, with goods that change.
class MyStoreInfoControl {
 public:
  static inline bool IsNew = false;                                 // goods that the player hasn't seen
  static bool IsSellNextEvent();                                    // the next sale has begun
  static bool IsItemRefreshTime(DateTime now);                      // new goods have come
  static bool IsSellEndTime();                                      // the present sale is over
  static bool IsSellEndTimeNewCheck();                              // the same, also without a store
  static void GetMyStoreInfo(std::function<void(int32_t result)>);  // -6050: there is none now
};
