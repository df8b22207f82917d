/*
 * Takes a purchase from the device's store to the game's server and back. Starting one records its
 * SKU and two callbacks in the shared state. When the kit reports a purchase with that SKU, a
 * coroutine decodes the receipt, asks through the first callback, confirms the purchase with the
 * kit if the server has answered, and reports through the second. Purchases that arrive without
 * being started wait as pending until the same coroutine is run for them. The class has to be
 * opened and the kit started first, else a purchase ends at once as failed.
 */
#include "store/payment/zvp.h"

#include "app/ports/store.h"
#include "foundation/log.h"
#include "foundation/record.h"
#include "foundation/task_manager.h"
#include "store/payment/rules/price_info.h"

namespace {

using Purchase = IPurchaseKit::Purchase;

struct {
  bool isOpened = false;
  bool isStarted = false;  // the device's store

  std::map<std::string, IPurchaseKit::Offer> offers;  // by SKU, as the next two
  std::map<std::string, ZVP::PriceInfo> prices;
  std::map<std::string, std::string> details;

  std::function<void(bool)> initialized;
  // Counts the starts, so that a timer can tell whether the start it belongs to is still the
  // latest.
  int32_t initializations = 0;

  std::optional<Purchase> pending;     // paid, and not settled with the server
  std::optional<std::string> running;  // SKU of the purchase that the player makes or the sign-in settles
  ZVP::OnRequestToGameServerCallback ask;
  ZVP::OnCloseCallback close;
} state;

// The value itself is unimportant: computing it during static initialization fills the two ports.
const bool isFilled = [] {
  Ports::ZVP_Open = &ZVP::Open;
  Ports::ZVP_Close = &ZVP::Close;
  return true;
}();

std::string Name(const Purchase& purchase) {  // a receipt is nothing for a log
  return fmt::format("SKU:{}-TransactionID:{}-Receipt:{} bytes", purchase.sku, purchase.transactionID,
                     purchase.receipt.size());
}

// --- The purchase that waits.

// One that nobody sells any more may never be settled. It gives way, and comes again with the next start.
void SavePendingInfo(const Purchase& purchase) {
  bool isForgotten = state.pending && !state.offers.contains(state.pending->sku);
  // The same purchase may be reported twice and is simply stored again. A different one is refused
  // with a log line while the stored one's SKU is still among the offers.
  if (state.pending && !isForgotten && *state.pending != purchase)
    return DebugX::LogError("이미 저장한 상품이 있습니다. 호출 로직을 수정해주세요.");
  state.pending = purchase;
}

// Clears the slot only for the purchase that was settled, so that ending one can't drop another
// that waits there.
void RemoveInfo(const Purchase& purchase) {
  if (!state.pending) return DebugX::LogError("저장한 상품이 없습니다. 호출 로직을 수정해주세요.");
  if (*state.pending == purchase) return state.pending.reset();
  DebugX::LogError("저장된 상품과 다른 상품입니다.. 호출 로직을 수정해주세요. \n{0}/{1}", Name(*state.pending),
                   Name(purchase));
}

// --- The way of a receipt.

struct ReceiptData {
  std::string json, signature;
  static const JsonFields& Fields();
};
const JsonFields& ReceiptData::Fields() {
  static const JsonFields list = jsonFields<ReceiptData>({
      {"json",      &ReceiptData::json     },
      {"signature", &ReceiptData::signature}
  });
  return list;
}
struct Receipt {
  std::string Payload;
  static const JsonFields& Fields();
};
const JsonFields& Receipt::Fields() {
  static const JsonFields list = jsonFields<Receipt>({
      {"Payload", &Receipt::Payload}
  });
  return list;
}

// The receipt is JSON whose Payload is a string holding JSON again, hence the two parses. If
// either fails, json and signature are both empty.
ReceiptData Decode(const std::string& receipt) {  // empty: it can't be read. The server says what becomes of it then
  try {
    return fromText<ReceiptData>(fromText<Receipt>(receipt).Payload);
  } catch (const std::exception&) {
    DebugX::LogError("ProcessPurchaseComplete. but json decode error!! receipt:{0} bytes", receipt.size());
    return {};
  }
}

// Takes the purchase by value: StartIncompletePurchase passes *state.pending, which RemoveInfo
// resets before the end, and the wait for the server lies in between.
Task ProcessPurchaseComplete(Purchase purchase) {
  auto data = Decode(purchase.receipt);
  // A copy, as Open or another Begin may replace state.ask while the answer is awaited.
  auto ask = state.ask;
  auto verdict = co_await answered<ZVP::Verdict>([&](auto done) {
    if (ask) return ask(purchase.sku, data.json, done);
    DebugX::LogError("mServerRequestCallback is null!!!");
    // The default verdict is UnknownProductExcept with code -1 and not answered, so the purchase
    // is neither confirmed nor removed.
    done({});
  });

  ZVP::Result result{.transactionId = purchase.transactionID,
                     .skuDetail = ZVP::GetSKUDetail(purchase.sku),
                     .purchaseData = data.json,
                     .dataSignature = data.signature};
  result.SetResponse(verdict.response, verdict.code);
  // Without an answer both steps are skipped: what is in state.pending stays there, and
  // StartIncompletePurchase can send its receipt again.
  if (verdict.isAnswered) {
    PurchaseKit().Confirm(purchase);
    RemoveInfo(purchase);
  }
  // Cleared before the callback runs, because that may start the next purchase and set a new SKU.
  // The callback is copied for the same reason: Begin would replace state.close while it is still
  // being executed.
  state.running.reset();
  if (auto close = state.close) close(result);
}

struct Listener : IPurchaseKit::Listener {
  void OnInitialized(const std::vector<IPurchaseKit::Product>& products) override {
    // Set even if the timer has already reported a failure. Tell then finds no callback and stays
    // silent.
    state.isStarted = true;
    for (auto& product : products) {
      // A product skipped here has no entry in prices, so GetPrice gives null and the caller has
      // to fall back on the registered price.
      if (!product.isAvailable) continue;
      state.details[product.sku] = product.detail;
      state.prices[product.sku] = ToPriceInfo(product, ZVP::GetLocalPrice(product.sku).value_or(0));
    }
    Tell(false);
  }
  void OnInitializeFailed(const std::string& reason, const std::string&) override {
    if (reason == IPurchaseKit::AppNotKnown)
      DebugX::LogError("Is your App correctly uploaded on the relevant publisher console?");
    Tell(true);
  }

  // Stores first, then settles at once only what was started here. A purchase that comes unasked,
  // for instance right after the start, has no callbacks of its own and just waits. Both are
  // answered with Pending, as Confirm follows later.
  IPurchaseKit::Taken ProcessPurchase(const Purchase& purchase) override {
    SavePendingInfo(purchase);
    if (state.running == purchase.sku) CoroutineTaskManager::AddTask(ProcessPurchaseComplete(purchase));
    return IPurchaseKit::Taken::Pending;
  }
  void OnPurchaseFailed(const std::string&, const IPurchaseKit::Failure& failure) override {
    // Only the running purchase ends here. One in state.pending is untouched and can still be
    // settled.
    state.running.reset();
    using enum ZVP::ResultState;
    if (auto close = state.close)
      close({.state = failure.isCancelled ? Canceled : Fail_INAPP_Error,
             .storeSpecificPurchaseErrorCode = failure.storeError,
             .errorMsg = failure.message});
  }

  // Success, failure and the timer all end here, and whichever is first takes the callback away,
  // so it is called once. It is emptied before the call, so a callback that starts the
  // initialization again keeps its new one.
  static void Tell(bool isFailed) {
    if (auto told = std::exchange(state.initialized, {})) told(isFailed);
  }
};
const Shared<Listener> listener = std::make_shared<Listener>();

// Nobody says so when the device's services don't start.
Task LimitInitialization(int32_t timeoutSeconds, int32_t initialization) {
  co_await realSeconds(timeoutSeconds);
  // If a first start has number 1 and a second one follows, the first timer finds 2 here and does
  // nothing; the second start keeps its full time.
  if (state.initializations == initialization) Listener::Tell(true);
}

void Begin(const std::string& sku, ZVP::OnRequestToGameServerCallback ask, ZVP::OnCloseCallback close) {
  state.running = sku;
  state.ask = std::move(ask);
  state.close = std::move(close);
}

}  // namespace

void ZVP::Open() {
  // A purchase still waiting for its answer reads state.close only afterwards, so it no longer
  // reaches a caller from before this Open.
  state.ask = {}, state.close = {};
  state.isOpened = true;
}
// isStarted is kept, so after the next Open the store is available without another start.
void ZVP::Close() {
  state.isOpened = false;
  state.running.reset();
}
bool ZVP::IsOpened() { return state.isOpened; }
bool ZVP::IsAvailable() { return state.isOpened && state.isStarted; }
bool ZVP::IsRunning() { return state.running.has_value(); }
bool ZVP::IsUncompletedProduct() { return state.pending.has_value(); }
bool ZVP::IsUncompletedProduct(const std::string& sku) { return state.pending && state.pending->sku == sku; }

void ZVP::PushSku(const std::string& sku, double price, std::function<std::string()> name) {
  state.offers.try_emplace(sku, IPurchaseKit::Offer{sku, price, std::move(name)});
}
std::optional<double> ZVP::GetLocalPrice(const std::string& sku) {
  auto found = state.offers.find(sku);
  if (found != state.offers.end()) return found->second.price;
  DebugX::LogError("로컬 가격 정보 없음");
  return std::nullopt;
}
// The pointer stays valid, as nothing here erases from the map, but a later OnInitialized may
// change what it points to.
const ZVP::PriceInfo* ZVP::GetPrice(const std::string& sku) {
  auto found = state.prices.find(sku);
  return found == state.prices.end() ? nullptr : &found->second;
}
std::string ZVP::GetSKUDetail(const std::string& sku) {
  auto found = state.details.find(sku);
  return found == state.details.end() ? "" : found->second;
}

void ZVP::InAppInitialize(int32_t timeoutSeconds, std::function<void(bool)> done) {
  if (IsAvailable()) {
    DebugX::LogWarning("ZVP_ALREADY_INITIALIZED");
    // The callback takes isFailed, so false reports success.
    return done(false);
  }
  state.initialized = std::move(done);
  CoroutineTaskManager::AddTask(LimitInitialization(timeoutSeconds, ++state.initializations));
  PurchaseKit().StartServices("production", [] {
    // Collected when the services have started, not before, so SKUs pushed in the meantime are
    // included.
    std::vector<IPurchaseKit::Offer> offers;
    for (auto& [sku, offer] : state.offers) offers.push_back(offer);
    PurchaseKit().Initialize(offers, listener);
  });
}

void ZVP::StartPurchase(const std::string& sku, const std::string& payload, OnRequestToGameServerCallback ask,
                        OnCloseCallback close) {
  if (!IsAvailable()) return close({.state = ResultState::Fail});
  // Has to come before the kit's call: ProcessPurchase compares with state.running, and a purchase
  // reported without it would only be stored.
  Begin(sku, std::move(ask), std::move(close));
  PurchaseKit().StartPurchase(sku, payload);
}

void ZVP::StartIncompletePurchase(OnRequestToGameServerCallback ask, OnCloseCallback close) {
  // The player has already paid, so the kit isn't asked for a purchase; the stored receipt goes
  // straight to the server.
  if (IsAvailable() && state.pending) {
    Begin(state.pending->sku, std::move(ask), std::move(close));
    CoroutineTaskManager::AddTask(ProcessPurchaseComplete(*state.pending));
    return;
  }
  if (IsAvailable()) DebugX::LogError("Pending 처리된 아이템이 없습니다. 호출 로직을 수정해주세요.");
  close({.incompletePurchase = true, .state = ResultState::Fail});
}

void ZVP::Result::SetResponse(Response response, int32_t code) {
  gameServerRespondeCode = code;
  state = [&] {
    switch (response) {
      case Response::Success:
        return ResultState::Success;
      case Response::NetworkExcept:
        return ResultState::Fail_GameServer_NetworkExcept;
      case Response::InvalidPurchaseExcept:
        return ResultState::Fail_GameServer_InvalidPurchaseExcept;
      case Response::DuplicateExcept:
        return ResultState::Fail_GameServer_Duplicated;
      case Response::ExceededNumberOfPurchases:
        return ResultState::Fail_GameServer_ExceededNumberOfPurchases;
      case Response::UnknownProductExcept:
        return ResultState::Fail_GameServer_IapSystemExcept;
    }
    // Reached only by a value outside the enumerators, as each of them returns above.
    throw std::invalid_argument(fmt::format("ZVP_UNKNOWN_RESPONSE:{}, RESPONSE_CODE:{}", int(response), code));
  }();
}
// Leaves out transaction ID, purchase data and signature, so they don't get into a log this way.
std::string ZVP::Result::ToString() const {
  return fmt::format("{{INCOMP:{}, RESP:{}, STATE:{}, STORE_ERROR:{}, STORE_MSG:{}, EXTRA:}}", incompletePurchase,
                     gameServerRespondeCode, int(state), storeSpecificPurchaseErrorCode, errorMsg);
}

const JsonFields& ZVP::PriceInfo::Fields() {
  static const JsonFields list = jsonFields<PriceInfo>({
      {"Sku",             &PriceInfo::Sku            },
      {"CurrencyString",  &PriceInfo::CurrencyString },
      {"LocalizedAmount", &PriceInfo::LocalizedAmount},
      {"Symbol",          &PriceInfo::Symbol         },
      {"Amount",          &PriceInfo::Amount         },
      {"LocalPrice",      &PriceInfo::LocalPrice     },
      {"ISOCurrencyCode", &PriceInfo::ISOCurrencyCode}
  });
  return list;
}
std::string ZVP::PriceInfo::ToString() const { return toText(*this); }
