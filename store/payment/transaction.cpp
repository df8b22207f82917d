#include "app/overlays/loading_indicator.h"
#include "app/texts/locale.h"
#include "foundation/string.h"
#include "net/commands/star_pass.h"
#include "net/error_router.h"
#include "net/payment_category.h"
#include "net/version.h"
#include "store/payment/catalogue.h"
#include "store/payment/rules/check_answer.h"
#include "store/payment/zvp.h"
#include "store/store_state.h"
#include "wallet/rewards/provide_control.h"

// StoreControl: purchases with real money. The server gives a number, the device's store takes the money, the server
// checks the receipt and grants the goods. The number is all that the device keeps of it, under the product's SKU.

namespace {

constexpr double checkSeconds = 60;
constexpr int32_t limitReached = -6011;

using Done = StoreControl::OnPurchaseResultCallback;

struct Checked {
  int32_t code;  // the server's
  ProvideList rewards{};
  std::vector<int16_t> events{};
};

// One purchase, from its start to its end.
struct Transaction {
  Done done;
  Checked checked{};
  bool isUnknown = false;  // nobody knows how the server sells it

  void End(const ZVP::Result& result) const {
    done({.result = isUnknown ? IAP_RESULT::IapUnavailableExcept : IAP_ParseResultValue(result.state),
          .responseCode = result.gameServerRespondeCode,
          .rewards = checked.rewards,
          .events = checked.events,
          .transactionId = result.transactionId,
          .skuDetail = result.skuDetail,
          .purchaseData = result.purchaseData,
          .dataSignature = result.dataSignature});
  }
};

bool KeepNumber(const std::string& sku, int64_t number) {  // false: not on a full disk
  preferences().setText(sku, std::to_string(number));
  return preferences().save();
}
void ForgetNumber(const std::string& sku) {
  preferences().remove(sku);
  preferences().save();
}

void IAP_CallCheck(StoreControl::Check check, int64_t number, const std::string& receipt,
                   const std::function<void(Checked)>& done) {
  auto answer = [done](const Handle& reply, const std::optional<RecentProvideWithEvents>& provided) {
    if (reply->code() == ResponseCode::ACCESSTOKEN_EXPIRED) {  // a new one, and the same question again
      reply->setExternalOption(0);
      return ApiExceptControl::Except(reply);
    }
    // Somebody else has answered, as the sign-in page of a hotel's network does, when nothing can be made of it.
    if (!reply->isSucceed() || !provided) return done({reply->code() >= 0 ? ResponseCode::BAD_DATA : reply->code()});
    HandOver(ProvideControl::CreateList(provided->recentProvidedList),
             [done, code = reply->code(), events = provided->effectedEvent](int32_t, const ProvideList& rewards) {
               done({code, rewards, events});
             });
  };
  // All failures come here: what they mean for the money isn't for the usual popups to say.
  check(answer, number, receipt, VersionControl::TargetDevice)
      ->setTimer(checkSeconds, checkSeconds)
      ->setExternalOption(ApiExceptControl::FLAG_IGNORE);
}

// Asks the server, and forgets the number once it has answered.
void Settle(const Shared<Transaction>& transaction, const std::string& sku, StoreControl::Check check, int64_t number,
            const std::string& receipt, bool forceFinish, const ZVP::Answer& answer) {
  IAP_CallCheck(check, number, receipt, [=](const Checked& checked) {
    transaction->checked = checked;
    bool isAnswered = IsAnswered(checked.code);
    if (isAnswered) ForgetNumber(sku);
    answer({IAP_ParseCheckCode(checked.code, forceFinish), checked.code, isAnswered});
  });
}

void SettleLeftOver(const Done& done, bool forceFinish) {
  auto transaction = std::make_shared<Transaction>(done);
  ZVP::StartIncompletePurchase(
      [transaction, forceFinish](const std::string& sku, const std::string& receipt, const ZVP::Answer& answer) {
        auto info = storeState.apiInfo.find(sku);
        if (info == storeState.apiInfo.end()) {
          transaction->isUnknown = true;
          return answer({});
        }
        auto number = StringExtension::TryParse<int64_t>(preferences().getText(sku));
        if (!number) return answer({ZVP::Response::Success, ResponseCode::OK, true});  // the server answered before
        Settle(transaction, sku, info->second.check, *number, receipt, forceFinish, answer);
      },
      [transaction](const ZVP::Result& result) {
        auto ended = result;
        ended.transactionId = ended.skuDetail = ended.purchaseData = ended.dataSignature = "";  // reported before
        transaction->End(ended);
      });
}

void IAP_StartPurchase(StoreControl::Begin begin, StoreControl::Check check, int16_t code, const std::string& sku,
                       const std::function<bool()>& isOffered, const Done& done) {
  auto transaction = std::make_shared<Transaction>(done);
  auto whenBegun = [=](const Handle& reply, std::optional<int64_t> number) {
    if (!reply->isSucceed() || number.value_or(-1) < 0 || !isOffered()) {
      bool isTooMany = reply->code() == limitReached;
      return done(
          {.result = isTooMany ? IAP_RESULT::ExceededNumberOfPurchases : IAP_RESULT::Except, .responseCode = -1});
    }
    // As long as the device's store hasn't started, a purchase that it still holds may need the number that is kept.
    if (ZVP::IsAvailable() && !KeepNumber(sku, *number)) {  // paid without it, the goods would be lost with the game
      ForgetNumber(sku);
      return done({.result = IAP_RESULT::Except, .responseCode = -1});
    }
    LoadingIndicator::Active();  // when `begin` had to be tried again, the caller's hold has ended with its answer
    ZVP::StartPurchase(
        sku, std::to_string(*number),
        [=](const std::string&, const std::string& receipt, const ZVP::Answer& answer) {
          Settle(transaction, sku, check, *number, receipt, false, answer);
        },
        [transaction](const ZVP::Result& result) {
          LoadingIndicator::Complete();
          transaction->End(result);
        });
  };
  begin(whenBegun, code, VersionControl::VersionString(), VersionControl::TargetDevice);
}

// What was paid before and that no sign-in could settle, as the device's store started too late, comes first: a new
// number could take the place of its own. Its goods come with those of the new purchase; the same isn't paid twice.
// `isOffered`: whether it is still what the player agreed to. `begin` may be tried again for long.
void BuyForMoney(
    StoreControl::Begin begin, StoreControl::Check check, int16_t code, const std::string& sku, const Done& done,
    const std::function<bool()>& isOffered = [] { return true; }) {
  if (!ZVP::IsAvailable() || !ZVP::IsUncompletedProduct())
    return IAP_StartPurchase(begin, check, code, sku, isOffered, done);
  bool isTheSame = ZVP::IsUncompletedProduct(sku) && preferences().has(sku);
  auto whenSettled = [=](const PurchaseResult& left) {
    if (isTheSame || left.result == IAP_RESULT::NetworkExcept) return done(left);
    IAP_StartPurchase(begin, check, code, sku, isOffered, [=](PurchaseResult result) {
      result.rewards.insert(result.rewards.begin(), left.rewards.begin(), left.rewards.end());
      done(result);
    });
  };
  SettleLeftOver(whenSettled, false);
}

}  // namespace

void StoreControl::InAppInitialize(int32_t timeout, std::function<void(bool)> done) {
  if (ZVP::IsAvailable()) return done(true);  // since another sign-in
  for (auto& product : PaidProducts(TimeControl::CurrentTime()))
    if (product.isOnSale)
      ZVP::PushSku(product.sku, product.price, [name = product.name] { return LocaleControl::GetString(name); });
  ZVP::InAppInitialize(timeout, [done](bool isFailed) { done(!isFailed); });
}
bool StoreControl::IapEnabled() { return ZVP::IsAvailable(); }
bool StoreControl::IsUncompletedProduct() { return ZVP::IsUncompletedProduct(); }

StoreControl::Price StoreControl::GetLocalizedPriceString(const std::string& sku, double price) {
  if (auto known = ZVP::GetPrice(sku)) return {known->Symbol, known->LocalizedAmount};
  return {LocaleControl::GetString(62503013), StringExtension::ToCommaSeparatedStringR(price, 3)};
}

void StoreControl::BuyDiamond(const Shared<DiamondStoreControl::Data>& data, OnPurchaseResultCallback done) {
  auto hasBonus = [data] { return data->IsEvent(TimeControl::CurrentTime()); };
  BuyForMoney(&Store::buyDiamondBegin, &Store::buyDiamondCheck, data->Code(), data->Sku(), done,
              [hasBonus, hadBonus = hasBonus()] { return !hadBonus || hasBonus(); });
}
void StoreControl::BuyRecommendIAP(const Shared<RecommendStoreControl::Data>& data, OnPurchaseResultCallback done) {
  BuyForMoney(&Store::buyRecommendItemBegin, &Store::buyRecommendItemCheck, data->Code(), data->Sku(), done);
}
void StoreControl::BuyPopup(const Shared<PopupListStoreControl::Data>& data, OnPurchaseResultCallback done) {
  BuyForMoney(&Store::buyPopupStoreBegin, &Store::buyPopupStoreCheck, data->Code(), data->Sku(), done);
}
void StoreControl::BuyArtistPackIAP(const Shared<ArtistStoreDataControl::Data>& data, OnPurchaseResultCallback done) {
  BuyForMoney(&Store::buyArtistPackBegin, &Store::buyArtistPackCheck, data->Code(), data->Sku(), done);
}
void StoreControl::BuyMyLobbyBgIAP(const Shared<LobbyBgStoreDataControl::Data>& data, OnPurchaseResultCallback done) {
  BuyForMoney(&Store::buyLobbyBgItemBegin, &Store::buyLobbyBgItemCheck, data->Code(), data->Sku(), done);
}
void StoreControl::BuyStarPassIAP(const Shared<StarPassStoreControl::Data>& data, OnPurchaseResultCallback done) {
  BuyForMoney(&StarPass::buyPremiumPassBegin, &StarPass::buyPremiumPassCheck, data->Code(), data->Sku(), done);
}

// --- What is left over.

void StoreControl::PutApiInfo(const std::string& sku, int16_t code, Begin begin, Check check) {
  storeState.apiInfo.try_emplace(sku, StoreState::ApiInfo{code, begin, check});
}

void StoreControl::UpdateIncompleteTransaction(OnPurchaseResultCallback done, bool forceFinish) {
  SettleLeftOver(
      [done](const PurchaseResult& purchase) {
        for (auto& reward : purchase.rewards)
          if (IsTicket(reward->PaymentCat()))
            for (auto& ticket : reward->ToConsumableItem())
              storeState.settledTickets.push_back({reward->PaymentCat(), ticket.code, reward->Quantity()});
        done(purchase);
      },
      forceFinish);
}
