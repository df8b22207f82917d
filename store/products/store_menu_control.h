#pragma once
#include "data/records/store.h"

// What the store's menu lists.
class StoreMenuControl {
 public:
  struct Data {
    Shared<StoreMenuData> data;
  };
  enum STORECODE : int16_t { FreeDiamond = 3004, MyStore = 6000, PopupStore = 10000 };

  // --- The menus that are open now, by their codes.
  static const std::vector<int16_t>& CurrentOpenMap();
  static bool GetItemCount(int16_t code);                    // it lists something,
  static bool CheckNewMark(int16_t code, bool isOnlyCheck);  // that the player hasn't seen
  static Shared<Data> Find(int16_t code);                    // null: there is no such menu
};
