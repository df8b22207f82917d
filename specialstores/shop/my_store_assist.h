#pragma once
#include "specialstores/shop/my_store_view.h"
#include "store/store_popup.h"

// The store's page of the personal store, and what the player does there.
class MyStoreAssist {
 public:
  static void Open(const Ref<StorePopup>&, const Ref<MyStoreView>&);  // fills it; leads to the news when there is none
  static void Watch(const Ref<StorePopup>&);                          // while the store shows another page
};
