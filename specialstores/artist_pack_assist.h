#pragma once
#include "store/store_popup.h"

// The store's page of artist packs.
class ArtistPackAssist {
 public:
  static void OnItemBuyPopup(int16_t offer, const Ref<StorePopup>&);  // sells one of them
  static void Close();                                                // with the store
};
