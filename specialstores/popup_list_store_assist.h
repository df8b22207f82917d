#pragma once
#include "data/records/store.h"
#include "foundation/types.h"
#include "net/enums.h"

// Offers that open by themselves, unless the player has closed them for today.
class PopupListStoreAssist {
 public:
  static void Open(std::function<void()> closed, AttendanceType);
};

struct PopupListStoreControl {
  struct Data {
    Shared<PopupStoreData> model;
    int32_t BuyCount = 0;  // how often the player may buy it
    DateTime EndTime;      // of the offer

    int16_t Code() const { return model->code; }
    const std::string& Sku() const { return model->sku; }
  };

  static inline bool IsBuy = false;  // one was bought there
  static bool IsBuyCountCheck();     // something is left to buy
};
