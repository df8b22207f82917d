#pragma once
#include "foundation/record.h"

// The store of the device, which takes real money. A purchase that was paid belongs to the player until the game
// confirms that the goods were given: until then it is reported again at each start.
struct IPurchaseKit {
  struct Offer {  // what the game sells there
    std::string sku;
    double price = 0;
    std::function<std::string()> name;  // in the language of now
  };
  struct Product {  // how the store sells it
    std::string sku;
    bool isAvailable = true;
    std::string priceText{};  // "₩1,200"
    double price = 0;
    std::string isoCurrencyCode{};
    std::string detail{};  // the store's own description of it; not every store has one
  };
  struct Purchase {
    std::string sku, transactionID, receipt;
    bool operator==(const Purchase&) const = default;
  };
  struct Failure {
    bool isCancelled = false;  // by the player
    int32_t storeError = UnspecifiedError;
    std::string message{};
  };
  static constexpr int32_t UnspecifiedError = 33;
  static constexpr std::string_view AppNotKnown = "AppNotKnown";  // why it can't start

  enum class Taken { Complete, Pending };  // Pending: the game confirms it later
  struct Listener {
    virtual ~Listener() = default;
    virtual void OnInitialized(const std::vector<Product>&) = 0;
    virtual void OnInitializeFailed(const std::string& reason, const std::string& message) = 0;
    virtual Taken ProcessPurchase(const Purchase&) = 0;  // it was paid
    virtual void OnPurchaseFailed(const std::string& sku, const Failure&) = 0;
  };

  virtual ~IPurchaseKit() = default;
  // Answers come on the main thread, never in the call that asked.
  virtual void StartServices(const std::string& environment, std::function<void()> done) = 0;  // tells no failure
  virtual void Initialize(const std::vector<Offer>&, std::weak_ptr<Listener>) = 0;
  virtual void StartPurchase(const std::string& sku, const std::string& payload) = 0;  // the receipt names the payload
  virtual void Confirm(const Purchase&) = 0;
};

IPurchaseKit& PurchaseKit();
void AttachPurchaseKit(Shared<IPurchaseKit>);  // null: the one of this machine

// What was paid on this machine, for tests.
struct LocalOrder {
  std::string id, sku, payload;
  int64_t time = 0;  // ms since 1970
  bool isConfirmed = false;
  static const JsonFields& Fields();
};
std::vector<LocalOrder> LocalOrders();
