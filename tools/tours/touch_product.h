#pragma once
#include "engine/drive.h"
#include "store/store_item.h"

// Touches a part of a product, wherever it stands in the store's strip. For tours and tests.
inline void touchProduct(Headless& game, int16_t code, const std::string& part = "storebutton") {
  std::string reason = "it isn't shown";
  constexpr int most = 20;  // to either end
  for (int pushes = 0; pushes < 2 * most; pushes++) {
    for (auto& item : findAll<StoreItem>()) {
      if (!item->object()->activeInHierarchy() || !item->GetParam() || item->GetParam()->code != code) continue;
      try {
        return game.tap(item->object()->find(part));
      } catch (const std::exception& covered) {
        reason = covered.what();
      }
    }
    pushes < most ? game.drag({900, 300}, {700, 300}) : game.drag({700, 300}, {900, 300});
    game.run(0.7);
  }
  throw std::runtime_error(fmt::format("the product {} can't be touched: {}", code, reason));
}
