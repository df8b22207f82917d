#pragma once
#include "data/records/store.h"

// What the store's menu lists.
class StoreMenuControl {
 public:
  struct Data {
    Shared<StoreMenuData> data;
  };
  enum STORECODE : int16_t { FreeDiamond = 3004 };

  static Shared<Data> Find(int16_t code);  // null: there is no such menu
};
