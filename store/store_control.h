#pragma once
#include "app/records/purchase.h"
#include "app/records/reward.h"
#include "net/commands/store.h"
#include "specialstores/lobby_bg_store_data_control.h"

// How a purchase with real money ended.
struct PurchaseResult {
  IAP_RESULT result{};
  int32_t responseCode = 0;  // the game server's
  ProvideList rewards{};
  std::vector<int16_t> events{};
  std::string transactionId{}, skuDetail{}, purchaseData{}, dataSignature{};
};

// What the player has bought and may buy, and purchases with real money.
class StoreControl {
 public:
  static void Open();  // afresh, at each sign-in

  // --- What the server knows. Each answers 1000 or the code of what went wrong.
  static void GetPurchaseEvent(std::function<void(int32_t result)>);
  static void GetBuyCount(std::function<void(int32_t result)>);
  static void GetMembership(std::function<void(int32_t result)>);           // for the wallet
  static void GetConsumableItemCount(std::function<void(int32_t result)>);  // tickets, for the wallet
  static void GetPointRewardInfo(std::function<void()> done, bool loginState);

  // --- The device's own store.
  static inline int32_t ReadProductTimeout = 10;  // seconds
  static void InAppInitialize(int32_t timeout, std::function<void(bool isOk)>);
  static bool IapEnabled();

  // How the server sells the product that is called `sku` there.
  using Begin = Handle (*)(Store::Begun, int16_t code, std::string clientVersion, Channel);
  using Check = Handle (*)(Store::Checked, int64_t purchaseObjectID, std::string receipt, Channel);
  static void PutApiInfo(const std::string& sku, int16_t code, Begin, Check);

  using OnPurchaseResultCallback = std::function<void(const PurchaseResult&)>;
  static void BuyMyLobbyBgIAP(Shared<LobbyBgStoreDataControl::Data>, OnPurchaseResultCallback);

  struct Price {
    std::string symbol, amount;
  };
  static Price GetLocalizedPriceString(const std::string& sku, double price);  // `price`: of the tables

  // A purchase that was paid, but whose goods didn't come.
  static bool IsUncompletedProduct();
  static void UpdateIncompleteTransaction(std::function<void(IAP_RESULT, ProvideList)>, bool forceFinish);
};
