#pragma once
#include "app/popups/notices/purchase.h"
#include "app/popups/popup.h"
#include "device/kits/purchases.h"
#include "device/kits/stand_ins.h"
#include "store/payment/zvp.h"
#include "store/store_control.h"
#include "tests/support/signed_in_game.h"

// Purchases with real money, as the store's buttons start them.

inline PurchaseResult buy(GameWithServer& game, int16_t diamonds = 1) {
  std::optional<PurchaseResult> result;
  StoreControl::BuyDiamond(DiamondStoreControl::Find(diamonds), [&](const PurchaseResult& ended) { result = ended; });
  EXPECT_TRUE(game.runUntil([&] { return result.has_value(); }, 90));
  return result.value_or(PurchaseResult());
}

// Gives the player what was bought: by its popups, but for cards, which lie in the inventory before.
inline void take(GameWithServer& game, const ProvideList& rewards) {
  bool isClosed = false;
  ViewControl::PlayPurchaseDonePopup(&rewards, [&](bool) { isClosed = true; }, false, true, false, StoreBuyType::NONE);
  EXPECT_TRUE(game.runUntil([&] {
    auto popup = Popup::Focused();
    if (popup && popup->btnOk && popup->btnOk.Interactable()) popup->OnOk();
    return isClosed;
  }));
}

// Where replies aren't encrypted, anybody's page could pass for one: that of a hotel's network, say.
inline const std::string foreignPage = "http 200 <html>Welcome to our hotel</html>";
inline void setPlainReplies(GameWithServer& game, bool isPlain) {
  game.server.run([=](standin::World& world) { world.settings.plainReplies = isPlain; });
  Client::isDecrypted = !isPlain;
}

// The next sign-in, which settles what is left over.
inline void signInAgain(GameWithServer& game) {
  std::optional<ProvideList> rewards;
  ASSERT_EQ(game.answerOf([&](auto done) {
    LoginControl::LoginAuto([&, done](int32_t result, const std::optional<ProvideList>& settled) {
      rewards = settled;
      done(result);
    });
  }),
            1000);
  if (rewards) take(game, *rewards);  // as the title does
}

inline int64_t openOrders() { return std::ranges::count(LocalOrders(), false, &LocalOrder::isConfirmed); }
