#pragma once
#include "device/kits/purchases.h"
#include "device/kits/stand_ins.h"
#include "store/payment/zvp.h"
#include "store/store_control.h"
#include "tests/support/signed_in_game.h"
#include "wallet/rewards/provide_control.h"

// Purchases with real money, as the store's buttons start them.

inline PurchaseResult buy(GameWithServer& game, int16_t diamonds = 1) {
  std::optional<PurchaseResult> result;
  StoreControl::BuyDiamond(DiamondStoreControl::Find(diamonds), [&](const PurchaseResult& ended) { result = ended; });
  EXPECT_TRUE(game.runUntil([&] { return result.has_value(); }, 90));
  return result.value_or(PurchaseResult());
}

inline void take(const ProvideList& rewards) {  // as their popups do, once they are closed
  ProvideControl::Clear();
  ProvideControl::AddRewards(rewards, "");
  for (auto& reward : rewards)
    if (reward->PaymentCat() == PaymentCategory::DIAMOND)
      UserControl::SetPaidDiamond(UserControl::PaidDiamond() + reward->Quantity());
    else if (reward->PaymentCat() == PaymentCategory::FREE_DIAMOND)
      UserControl::SetFreeDiamond(UserControl::FreeDiamond() + reward->Quantity());
  ProvideControl::Clear();
}

inline int64_t openOrders() { return std::ranges::count(LocalOrders(), false, &LocalOrder::isConfirmed); }
