#pragma once
#include "data/records/store.h"

// Backgrounds of the lobby, as they are sold.
class LobbyBgStoreDataControl {
 public:
  struct Data {
    Shared<LobbyBgStoreData> model;
  };

  static Shared<Data> GetStoreData(int32_t bgCode);  // the first offer of that background; null: it isn't sold
};
