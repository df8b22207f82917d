#pragma once

// The store's page of the player's personal store.
class MyStoreAssist {
 public:
  static void Close();  // with the store
};
