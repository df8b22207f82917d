#include "store/points/point_reward_control.h"
#include "store/products/card_inven_expand_store_control.h"
#include "store/products/card_pack_year_control.h"
#include "store/store_assist.h"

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
