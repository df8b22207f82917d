#pragma once
#include "engine/std.h"

// Something that the player did, for whoever studies how the game is played. A parameter that is empty is absent.
struct TrackedEvent {
  std::string category, name;
  std::string parameter1{}, parameter2{};
  struct Value {
    std::string name;
    int64_t value = 1;
    bool operator==(const Value&) const = default;
  };
  std::vector<Value> values{};  // three at most

  bool operator==(const TrackedEvent&) const = default;
};

// Something bought with real money, as the store of the device tells it.
struct TrackedPurchase {
  std::string productID, productName, currency;
  double price = 0;
  int32_t quantity = 1;
  std::string transactionId{}, skuDetail{}, purchaseData{}, dataSignature{}, campaignId{};
};
