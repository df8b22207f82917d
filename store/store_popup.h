#pragma once
#include "app/ports/store.h"

// The store's window.
struct StorePopup {
  using TYPE = Ports::StoreTab;
};
