#include "store/points/point_reward_control.h"
#include "store/products/recommend_store_control.h"
#include "store/store_assist.h"
#include "store/store_buy_popup.h"
#include "store/store_control.h"
#include "wallet/user_items.h"

namespace {

template <class T>
const T& Nothing() {
  static const T nothing;
  return nothing;
}

}  // namespace

// What others ask of this folder before it is built: a store without products, which closes at once. What the server
// offers to choose from is kept, so that whoever asks for a choice does it at the right time.

void StoreAssist::Open(StorePopup::TYPE, Done callback, Done, PaymentCategory, int16_t) {
  if (callback) callback();
}
StorePayShortage StoreBuyPopup::PayShortage(PaymentCategory, int32_t) { return {}; }
bool StoreAssist::IsViewingStore() { return false; }
void StoreAssist::SelectMenu(const Shared<StoreMenuControl::Data>&) {}
void StoreAssist::OpenPointRewardSelectPopup(bool, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(int32_t, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(bool, Done done) { done(); }

StoreMenuControl::Data::Data(Shared<StoreMenuData> row) : data(std::move(row)) {}
bool StoreMenuControl::Data::IsFree() const { return false; }
bool StoreMenuControl::Data::IsDisplayed(DateTime) const { return false; }
Shared<DownloadPath> StoreMenuControl::Data::BannerImagePath() const { return nullptr; }
void StoreMenuControl::Open(bool) {}
void StoreMenuControl::Close() {}
bool StoreMenuControl::IsOpened() { return false; }
Shared<StoreMenuControl::Data> StoreMenuControl::Find(int16_t) { return nullptr; }
const std::vector<int16_t>& StoreMenuControl::CurrentOpenMap() { return Nothing<std::vector<int16_t>>(); }
const StoreMenuControl::Codes& StoreMenuControl::MapTapGroup() { return Nothing<Codes>(); }
const StoreMenuControl::Codes& StoreMenuControl::MapStoreType() { return Nothing<Codes>(); }
void StoreMenuControl::UpdateDisplayListAll() {}
const StoreMenuControl::List& StoreMenuControl::DisplayListAll() { return Nothing<List>(); }
const StoreMenuControl::List& StoreMenuControl::DisplayList_ForBanner() { return Nothing<List>(); }
void StoreMenuControl::UpdateDisplayList(int16_t) {}
const StoreMenuControl::List& StoreMenuControl::DisplayList() { return Nothing<List>(); }
std::vector<int16_t> StoreMenuControl::IsUpdateDisplayList() { return {}; }
bool StoreMenuControl::IsUpdateDisplayList_ForBanner(int16_t) { return false; }
bool StoreMenuControl::HasChildStoreItem(int32_t, int32_t) { return false; }
bool StoreMenuControl::HasParentsStoreItem(int32_t) { return false; }
bool StoreMenuControl::GetItemCount(int16_t) { return false; }
std::string StoreMenuControl::GetNewMark(int16_t) { return ""; }
bool StoreMenuControl::CheckNewMark(int16_t, bool) { return false; }

PaymentCash::TYPE PaymentCash::GetPaymentCashType(PaymentCategory) { return TYPE::NONE; }
PaymentCash::TYPE PaymentCash::GetCashType(PaymentCategory) { return TYPE::NONE; }
bool PaymentCash::CashCountCheck(TYPE, int32_t) { return true; }
std::string PaymentCash::GetColorPrice(bool, int32_t price) { return std::to_string(price); }
std::string PaymentCash::GetPayShortageMsg(TYPE, bool, bool) { return ""; }
int16_t PaymentCash::GetCashExtraResource(TYPE, Cash_Size_Type) { return NoExtraResource; }
Shared<DownloadPath> PaymentCash::GetCashExtraResourcePath(TYPE, Cash_Size_Type) { return nullptr; }
Shared<DownloadPath> PaymentCash::GetCashExtraResourcePath(int16_t) { return nullptr; }
Shared<Sprite> PaymentCash::GetSprite(TYPE) { return nullptr; }
Shared<Sprite> PaymentCash::GetSprite(PaymentCategory) { return nullptr; }
Shared<Sprite> PaymentCash::GetSpriteOfProvidable(int32_t) { return nullptr; }

bool RecommendStoreControl::Data::IsAllHave() const { return false; }
std::vector<std::string> RecommendStoreControl::Data::DuplicateText() const { return {}; }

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
PointRewardControl::Data::Data(Shared<::PointRewardData> row) : model(std::move(row)) {}
void PointRewardControl::Open() {}
void PointRewardControl::Close() {}
Shared<PointRewardControl::Data> PointRewardControl::Find(int16_t) { return nullptr; }
void PointRewardControl::UpdateDisplayList() {}
void PointRewardControl::UpdateDisplayList(int16_t) {}
bool PointRewardControl::IsUpdateDisplayList() { return false; }
const PointRewardControl::List& PointRewardControl::DisplayList() { return Nothing<List>(); }
const PointRewardControl::List& PointRewardControl::DisplayList_CurrentMenu() { return Nothing<List>(); }
bool PointRewardControl::CheckDataCode(int16_t) { return false; }
Shared<PointRewardControl::Data> PointRewardControl::FindDisplayCode(int16_t, int16_t) { return nullptr; }
Shared<PointRewardControl::Data> PointRewardControl::FindDisplayIndex(int32_t) { return nullptr; }
const std::map<int16_t, int32_t>& PointRewardControl::CurrentPoint() { return Nothing<std::map<int16_t, int32_t>>(); }
const std::vector<int32_t>& PointRewardControl::CardGrade() { return Nothing<std::vector<int32_t>>(); }
void PointRewardControl::SetPointRewardState(bool, int32_t, int32_t, PaymentCategory, bool) {}
int32_t PointRewardControl::rewardIndex() { return -1; }
int32_t PointRewardControl::rewardThemeIndex() { return -1; }
PaymentCategory PointRewardControl::rewardCategory() { return PaymentCategory::NONE; }
int64_t PointRewardControl::MessageID() { return -1; }
bool PointRewardControl::MessageLimited() { return false; }
void PointRewardControl::ClearInfo() { choice = {}; }
void PointRewardControl::SetPointRewardMessage(bool state, int64_t, bool) { choice.isOfMessage = state; }
bool PointRewardControl::MessageState() { return choice.isOfMessage; }
