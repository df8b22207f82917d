#include "app/texts/locale.h"
#include "foundation/string.h"
#include "net/response_code.h"
#include "store/points/point_reward_control.h"
#include "store/products/card_inven_expand_store_control.h"
#include "store/products/card_pack_year_control.h"
#include "store/products/recommend_store_control.h"
#include "store/store_assist.h"
#include "store/store_control.h"
#include "wallet/user_items.h"

// What others ask of this folder before it is built: a store without products, which closes at once. What the server
// offers to choose from is kept, so that whoever asks for a choice does it at the right time.

void StoreAssist::Open(StorePopup::TYPE, Done callback, Done, PaymentCategory, int16_t) {
  if (callback) callback();
}
bool StoreAssist::IsViewingStore() { return false; }
void StoreAssist::SelectMenu(const Shared<StoreMenuControl::Data>&) {}
void StoreAssist::OpenPointRewardSelectPopup(bool, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(int32_t, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(bool, Done done) { done(); }

Shared<StoreMenuControl::Data> StoreMenuControl::Find(int16_t) { return nullptr; }
const std::vector<int16_t>& StoreMenuControl::CurrentOpenMap() {
  static const std::vector<int16_t> none;
  return none;
}
bool StoreMenuControl::GetItemCount(int16_t) { return false; }
bool StoreMenuControl::CheckNewMark(int16_t, bool) { return false; }
int32_t CardInvenExpandStoreControl::MaxExpandCount() { return 0; }
Shared<DownloadPath> CardPackYearControl::FindCategoryIconPath(PaymentCategory, int32_t) { return nullptr; }

namespace {

struct {
  NetPorts::TextLists themes;
  bool isOfMessage = false;
} choice;

const bool isFilled = [] {
  NetPorts::SetPointRewardInfo = &PointRewardControl::SetPointRewardInfo;
  NetPorts::SetPointRewardMessage = &PointRewardControl::SetPointRewardMessage;
  return true;
}();

}  // namespace

void PointRewardControl::SetPointRewardInfo(std::map<int16_t, int32_t>, NetPorts::TextLists themes,
                                            std::vector<int32_t>) {
  choice.themes = std::move(themes);
}
const NetPorts::TextLists& PointRewardControl::CurrentTheme() { return choice.themes; }
void PointRewardControl::ClearInfo() { choice = {}; }
void PointRewardControl::SetPointRewardMessage(bool state, int64_t, bool) { choice.isOfMessage = state; }
bool PointRewardControl::MessageState() { return choice.isOfMessage; }

namespace {

int32_t ResultOf(const Handle& reply) { return reply->isSucceed() ? ResponseCode::OK : reply->code(); }

}  // namespace

void RecommendStoreControl::UpdateDisplayList() {}
void StoreControl::Open() {}
void StoreControl::GetPurchaseEvent(std::function<void(int32_t)> done) {
  Store::getPurchaseEvent([done](const Handle& reply, const auto&) { done(ResultOf(reply)); });
}
void StoreControl::GetBuyCount(std::function<void(int32_t)> done) {
  Store::getBuyCount([done](const Handle& reply, const auto&) { done(ResultOf(reply)); });
}
void StoreControl::GetMembership(std::function<void(int32_t)> done) {
  Store::getMembership([done](const Handle& reply, const auto& memberships) {
    if (reply->isSucceed()) {
      UserControl::ClearMembershipReward();
      for (auto& each : memberships) UserControl::AddMembershipReward(each);
    }
    done(ResultOf(reply));
  });
}
void StoreControl::GetConsumableItemCount(std::function<void(int32_t)> done) {
  Store::getConsumableItemCount([done](const Handle& reply, const auto& items) {
    for (auto& item : items) {
      if (item.paymentCategory == PaymentCategory::JUMPUP_TICKET)
        UserControl::Item().jumpUpTicket = item;
      else
        UserControl::AddSelectCardCount(item.paymentCategory, item.code, int32_t(item.count));
    }
    done(ResultOf(reply));
  });
}
void StoreControl::GetPointRewardInfo(std::function<void()> done, bool loginState) {
  Store::getStoreCardPackPoint([done](const Handle&, const auto&) { done(); }, loginState);
}

void StoreControl::InAppInitialize(int32_t, std::function<void(bool)> done) { done(false); }
bool StoreControl::IapEnabled() { return false; }
void StoreControl::PutApiInfo(const std::string&, int16_t, Begin, Check) {}
void StoreControl::BuyMyLobbyBgIAP(Shared<LobbyBgStoreDataControl::Data>, OnPurchaseResultCallback done) {
  done({.result = IAP_RESULT::IapUnavailableExcept});
}
StoreControl::Price StoreControl::GetLocalizedPriceString(const std::string&, double price) {
  return {LocaleControl::GetString(62503013), StringExtension::ToCommaSeparatedStringR(price, 3)};
}
bool StoreControl::IsUncompletedProduct() { return false; }
void StoreControl::UpdateIncompleteTransaction(std::function<void(IAP_RESULT, ProvideList)> done, bool) {
  done(IAP_RESULT::Ok, {});
}
