#pragma once
#include "app/records/purchase.h"
#include "net/enums.h"

// The question before a purchase, "Custom/Popup_Store_Buy".
struct StoreBuyPopup {
  using Params = StoreBuyPopupParams;
  static StorePayShortage PayShortage(PaymentCategory, int32_t price);  // whether the player has enough
};
