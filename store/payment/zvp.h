#pragma once
#include "device/kits/purchases.h"
#include "foundation/record.h"

// Between the game and the store of the device, for everything that costs real money. One purchase at a time:
//
//   the player pays -> the game's server checks the receipt -> the device's store hears that it is done
//
// Whatever happens in between, a purchase stays with the device's store until the server has answered. One that is left
// over from an earlier run comes again after the start, and waits here to be settled.
class ZVP {
 public:
  static void Open();
  static void Close();  // what it knows of products and of a purchase that is left over stays
  static bool IsOpened();

  // --- Once: which products there are, then the start of the device's store.
  static void PushSku(const std::string& sku, double price, std::function<std::string()> name);  // the first one counts
  static void InAppInitialize(int32_t timeoutSeconds, std::function<void(bool isFailed)>);
  static bool IsAvailable();  // it has started. It may also do so after the time is over

  struct PriceInfo {
    std::string Sku;
    std::string CurrencyString;   // "₩ 1,200"
    std::string LocalizedAmount;  // "1,200"
    std::string Symbol;           // "₩ "
    double Amount = 0;            // as the device's store says,
    double LocalPrice = 0;        // and as the tables do
    std::string ISOCurrencyCode;
    static const JsonFields& Fields();
    std::string ToString() const;
  };
  static const PriceInfo* GetPrice(const std::string& sku);            // null: not for sale there
  static std::optional<double> GetLocalPrice(const std::string& sku);  // none: nobody registered it
  static std::string GetSKUDetail(const std::string& sku);             // empty: the store has none

  // --- A purchase. Whoever starts it asks the game's server about the receipt, and hears how it ended.
  enum class Response {  // what came of the server
    Success,
    NetworkExcept,
    InvalidPurchaseExcept,
    DuplicateExcept,
    ExceededNumberOfPurchases,
    UnknownProductExcept
  };
  struct Verdict {
    Response response = Response::UnknownProductExcept;
    int32_t code = -1;        // the server's
    bool isAnswered = false;  // else the purchase goes on another day
  };
  enum class ResultState {
    Success,
    Canceled,
    Fail,
    Fail_ReceiptDecodeError,
    Fail_INAPP_Error,
    Fail_GameServer_Duplicated,
    Fail_GameServer_NetworkExcept,
    Fail_GameServer_InvalidPurchaseExcept,
    Fail_GameServer_IapSystemExcept,
    Fail_GameServer_ExceededNumberOfPurchases
  };
  struct Result {
    bool incompletePurchase = false;  // there was nothing left over to settle
    int32_t gameServerRespondeCode = -1;
    ResultState state = ResultState::Canceled;
    int32_t storeSpecificPurchaseErrorCode = IPurchaseKit::UnspecifiedError;
    std::string errorMsg{}, transactionId{}, skuDetail{}, purchaseData{}, dataSignature{};

    void SetResponse(Response, int32_t code);
    std::string ToString() const;  // for logs
  };
  using Answer = std::function<void(Verdict)>;
  using OnRequestToGameServerCallback = std::function<void(std::string sku, std::string purchaseData, Answer)>;
  using OnCloseCallback = std::function<void(const Result&)>;
  static void StartPurchase(const std::string& sku, const std::string& payload, OnRequestToGameServerCallback,
                            OnCloseCallback);
  static bool IsRunning();

  // --- What is left over from an earlier run.
  static bool IsUncompletedProduct();
  static bool IsUncompletedProduct(const std::string& sku);  // it is this one
  static void StartIncompletePurchase(OnRequestToGameServerCallback, OnCloseCallback);
};
