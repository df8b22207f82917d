/*
 * Chooses the line-up on sale by the clock, asks the server for the player's goods in it, and
 * tracks when they change. Opening loads the rows and makes a first choice. The server's answer
 * may overrule that choice, and only a successful one sets the time of the next refresh. Paid
 * refreshes need goods fetched before. Replies arrive later through callbacks and work on the
 * shared state, which may have changed since the question.
 */
#include "specialstores/shop/my_store_info_control.h"

#include "app/texts/locale.h"
#include "carddata/widgets/card_view_data.h"
#include "content/extra_resources.h"
#include "content/preload.h"
#include "data/ports.h"
#include "data/storage.h"
#include "foundation/event_bus.h"
#include "net/commands/store.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "specialstores/shop/my_store_control.h"
#include "specialstores/shop/rules/line_up.h"
#include "wallet/user_prefs.h"

namespace {

using Data = MyStoreInfoControl::Data;
using namespace std::chrono_literals;

struct State {
  std::map<int16_t, Shared<Data>> lineUps;
  Shared<Data> current;
  DateTime refreshTime = DateNone;  // unset from each question to its answer
  DateTime nextEvent = DateNone;
} state;

const ContentControl control{"MyStoreInfoControl", &MyStoreInfoControl::Open, &MyStoreInfoControl::Close};

Shared<Data> Find(int16_t code) {
  auto found = state.lineUps.find(code);
  return found == state.lineUps.end() ? nullptr : found->second;
}

// With a known code the clock has no say in what is on sale; it then only finds the next start.
// The refresh time belonged to the earlier choice, so it is unset here.
void Choose(std::optional<int16_t> known = {}) {
  std::map<int16_t, Term> terms;
  for (auto& [code, lineUp] : state.lineUps) terms.emplace(code, lineUp->DisplayTerm());
  auto found = LineUpsAt(terms, TimeControl::CurrentTime(), known);
  state.current = found.onSale ? Find(*found.onSale) : nullptr;
  state.nextEvent = found.nextStart;
  state.refreshTime = DateNone;
  // A saved code other than -1 means that the player once received goods. If nothing is on sale
  // now, he has to be told that they are gone.
  if (!state.current && UserControl::ProgressMyStoreCode() != -1) MyStoreInfoControl::IsSellTimeEndPopup = true;
}

// The time saved here is what GetMyStoreInfo compares by date, so a second question on the same
// day doesn't mark the goods as new again.
void MarkNew() {
  MyStoreInfoControl::IsNew = true;
  UserControl::SetMyStoreRefreshTime(TimeControl::CurrentTime());
  preferences().remove("MyStore");  // when the store's menu was last seen
  BroadcastTunnel<std::string, Action>::Notify(EventKeys::StoreMenuItems, {});
}

// The server's line-up wins over the one chosen by the clock. A code without a row here leaves no
// current line-up, and the goods are dropped.
void Attach(MyStoreInfo info) {
  if (!state.current || state.current->Code() != info.infoDataCode) Choose(info.infoDataCode);
  if (!state.current) return;
  auto isBox = [](auto& entry) { return entry.goodsType == int16_t(MYSTORE_GOODS_TYPE::RandomBox); };
  // False sorts before true, and a stable sort keeps the server's order otherwise: box A, card,
  // box B becomes card, box A, box B.
  std::ranges::stable_sort(info.storeList, {}, isBox);  // boxes stand last
  state.current->info = std::move(info);
}

}  // namespace

std::string Data::DescLocale() const { return LocaleControl::GetString(int32_t(assetData->descLocale)); }
Data::ResetPagePrice Data::GetResetPagePrice(int32_t refreshCount) const {
  // With five prices, a count of 2 gives tier 2 and a count of 7 gives tier 4. There must be at
  // least one price, and the lists of currencies and icons must be as long as that of prices.
  auto tier = size_t(std::clamp(refreshCount, 0, int32_t(assetData->resetPrice.size()) - 1));
  return {assetData->resetPaymentType[tier], ExtraResourceControl::FindPath(assetData->icon[tier]),
          assetData->resetPrice[tier]};
}

void MyStoreInfoControl::Open() {
  Close();
  for (auto [code, row] : Storage<int16_t, MyStoreInfoData>::KeyValues())
    state.lineUps.emplace(code, std::make_shared<Data>(row));
  Choose();
}
void MyStoreInfoControl::Close() { state = {}; }
Shared<Data> MyStoreInfoControl::DisplayData() { return state.current; }
// The loaded line-ups and the next start stay, so a later GetMyStoreInfo can choose again.
void MyStoreInfoControl::DisplayDataInit() {
  state.current = nullptr;
  state.refreshTime = DateNone;
}

AssetControl::DownloadPaths MyStoreInfoControl::GetPathList() {
  AssetControl::DownloadPaths pictures;
  if (!state.current || !state.current->info) return pictures;
  auto add = [&](const Shared<DownloadPath>& path) { AssetControl::AddPathSafe(&pictures, path); };
  for (int32_t tier = 0; tier < std::min(state.current->Resetlimited(), 5); tier++)
    add(state.current->GetResetPagePrice(tier).ResetIcon);
  for (auto& entry : state.current->info->storeList) {
    auto goods = MyStoreControl::Find(entry.myStoreDataCode);
    if (!goods) continue;
    add(goods->ProductBgImage());
    add(goods->PriceIcon());
    add(goods->ProductIcon());
    if (auto card = entry.cardID ? CardControl::Find(*entry.cardID) : nullptr)
      ViewControl::ExtractLargeImagePath(pictures, *card, goods->Grade());
  }
  return pictures;
}

// --- Marks and times.

void MyStoreInfoControl::SetSellTimeEnd() {
  IsSellTimeEndPopup = false;
  // -1 keeps Choose from raising the popup again for the same goods.
  UserControl::SetProgressMyStoreCode(-1);
  UserControl::SetMyStoreRefreshTime(DateNone);
}
bool MyStoreInfoControl::IsSellNextEvent() {
  return state.nextEvent != DateNone && state.nextEvent <= TimeControl::CurrentTime();
}
bool MyStoreInfoControl::IsItemRefreshTime(DateTime now) { return state.current && state.refreshTime < now; }
bool MyStoreInfoControl::IsSellEndTime() {
  return state.current && !state.current->IsDisplayed(TimeControl::CurrentTime());
}
bool MyStoreInfoControl::IsSellEndTimeNewCheck() { return !state.current || IsSellEndTime(); }
DateTime MyStoreInfoControl::RefreshTime() { return state.refreshTime; }
TimeSpan MyStoreInfoControl::GetItemRefreshRemainTime() {
  return std::max(state.refreshTime - TimeControl::CurrentTime(), TimeSpan());
}
bool MyStoreInfoControl::IsUnableRefresh(DateTime now) { return now >= state.refreshTime - 1min; }

// --- The server.

void MyStoreInfoControl::GetMyStoreInfo(Answer answer) {
  state.refreshTime = DateNone;
  // A sale that is merely over isn't replaced here; the server's refusal clears it below. A new
  // choice is made only without a line-up or once the next sale has begun.
  if (!state.current || IsSellNextEvent()) Choose();
  if (!state.current) return answer(ResponseCode::NOT_AVAILABLE_MYSTORE);
  Store::getMyStoreInfo([answer](const Handle& reply, const std::optional<MyStoreInfo>& info) {
    if (!reply->isSucceed()) {
      if (reply->code() == ResponseCode::NOT_AVAILABLE_MYSTORE) state.current = nullptr;
      return answer(reply->code());
    }
    if (info) Attach(*info);
    if (!state.current || !info) return answer(ResponseCode::NOT_AVAILABLE_MYSTORE);

    // Another line-up than the saved one forgets the date, so its goods count as new even if the
    // player saw the former ones today.
    if (UserControl::ProgressMyStoreCode() != state.current->Code()) UserControl::SetMyStoreRefreshTime(DateNone);
    UserControl::SetProgressMyStoreCode(state.current->Code());
    auto now = TimeControl::CurrentTime();
    // Whole days are compared, not hours: goods seen at 23:50 are new again at 00:10.
    if (UserControl::MyStoreRefreshTime().Date() != now.Date())
      MarkNew();
    else
      IsNew = false;
    state.refreshTime = NextFreeRefresh(now, state.current->EndTime());
    answer(ResponseCode::OK);
  });
}

void MyStoreInfoControl::ResetMyStoreList(Answer answer) {
  constexpr int32_t notNow = -6052;
  // The reply holds this pointer, so it writes to the line-up it was asked for even if another has
  // become current meanwhile.
  auto lineUp = state.current;
  if (!lineUp || !lineUp->info) return answer(notNow);
  Store::resetMyStoreList(
      [=](const Handle& reply, const std::optional<MyStoreInfo>& info) {
        if (!reply->isSucceed()) return answer(reply->code());
        // The request carries the count before this step. Raising it lowers RemainCount and moves
        // the next price up a tier, without asking the server again.
        ++lineUp->info->resetCount;
        lineUp->info->storeList = info ? info->storeList : std::vector<MyStoreInfo::MyStore>();
        MarkNew();
        answer(ResponseCode::OK);
      },
      lineUp->info->resetCount);
}

// No state changes here, so marking the goods as sold is left to the caller. A failure comes with
// an empty list of rewards.
void MyStoreInfoControl::BuyMyStore(int64_t objectID,
                                    std::function<void(int32_t, const std::vector<RecentProvide>&)> answer) {
  Store::buyMyStore(
      [answer](const Handle& reply, const std::vector<RecentProvide>& rewards) {
        if (!reply->isSucceed()) return answer(reply->code(), {});
        answer(ResponseCode::OK, rewards);
      },
      objectID);
}
