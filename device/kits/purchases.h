#pragma once
#include "engine/engine.h"

// The store of the device, which takes real money. It keeps a purchase that was paid until the game confirms it, and
// reports it again at each start until then.
struct IPurchaseKit {
  struct Offer {  // what the game sells there
    std::string sku;
    double price = 0;
    std::string name{};
  };
  struct Product {  // how the store sells it
    std::string sku;
    bool isAvailable = true;
    std::string priceText;  // "₩1,200"
    double price = 0;
    std::string isoCurrencyCode;
    std::string detail;  // as that store describes it; not all do
  };
  struct Purchase {
    std::string sku, transactionID, receipt;
  };
  struct Failure {
    bool isCancelled = false;  // by the player
    int32_t storeError = UnspecifiedError;
    std::string message{};
  };
  static constexpr int32_t UnspecifiedError = 33;

  enum class Taken { Complete, Pending };  // Pending: the game confirms it later
  struct Listener {
    virtual ~Listener() = default;
    virtual void OnInitialized(const std::vector<Product>&) = 0;
    virtual void OnInitializeFailed(const std::string& reason, const std::string& message) = 0;
    virtual Taken ProcessPurchase(const Purchase&) = 0;  // it was paid
    virtual void OnPurchaseFailed(const std::string& sku, const Failure&) = 0;
  };
  static constexpr std::string_view AppNotKnown = "AppNotKnown";  // a reason

  virtual ~IPurchaseKit() = default;
  virtual void StartServices(const std::string& environment, std::function<void()> done) = 0;  // no failure is told
  virtual void Initialize(std::vector<Offer>, std::weak_ptr<Listener>) = 0;
  virtual void StartPurchase(const std::string& sku, const std::string& payload) = 0;  // the payload is in the receipt
  virtual void Confirm(const std::string& transactionID) = 0;
  virtual bool GivesDetails() const = 0;  // of products
};

IPurchaseKit& PurchaseKit();
void AttachPurchaseKit(Shared<IPurchaseKit>);  // null: the one of this machine
