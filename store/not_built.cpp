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

StorePayShortage StoreBuyPopup::PayShortage(PaymentCategory, int32_t) { return {}; }
void StoreAssist::SelectMenu(const Shared<StoreMenuControl::Data>&) {}
void StoreAssist::GetPointRewardItem(Done done) { done(); }
void StoreAssist::OpenPointRewardSelectPopup(bool, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(int32_t, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(bool, Done done) { done(); }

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
