#pragma once
#include "content/pending.h"
#include "foundation/term.h"

// The player's personal store, with goods that change.
class MyStoreInfoControl {
 public:
  struct Data {  // what is sold there
    Term sale;

    bool IsDisplayed(DateTime now) const { return sale.Contains(now); }
    bool IsUnlimited() const { return sale.EndAt() == DateLast; }
    DateTime EndTime() const { return sale.EndAt(); }
  };
  static Shared<Data> DisplayData();                 // null: nothing now
  static AssetControl::DownloadPaths GetPathList();  // its pictures

  static inline bool IsNew = false;                                 // goods that the player hasn't seen
  static inline bool IsSellTimeEndPopup = false;                    // the player's goods are no longer for sale
  static void SetSellTimeEnd();                                     // ... and he knows
  static bool IsSellNextEvent();                                    // the next sale has begun
  static bool IsItemRefreshTime(DateTime now);                      // new goods have come
  static bool IsSellEndTime();                                      // the present sale is over
  static bool IsSellEndTimeNewCheck();                              // the same, also without a store
  static void GetMyStoreInfo(std::function<void(int32_t result)>);  // -6050: there is none now
};
