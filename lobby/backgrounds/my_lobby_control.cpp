/*
 * Holds the codes of the owned backgrounds and the offers on display, and passes purchases and
 * changes of the slideshow to the server. RefreshDisplay fills state.shown, and each SortSetting
 * narrows it to state.filtered, which DataList returns. Open must come before getMyLobbyBgList,
 * since codes are taken only while opened. Server replies reach the caller through an Answer, with
 * OK or the server's code. GetMyLobbyBgStoreItemParm turns an offer into what its item in the
 * store shows.
 */
#include "lobby/backgrounds/my_lobby_control.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/popups/popup_root.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "content/loading/www_file.h"
#include "content/start/asset_control.h"
#include "data/ports.h"
#include "device/tracking/tracking_control.h"
#include "foundation/log.h"
#include "foundation/record.h"
#include "foundation/string.h"
#include "net/commands/account.h"
#include "net/commands/store.h"
#include "net/payment_category.h"
#include "net/response_code.h"
#include "store/store_control.h"
#include "ui/ports.h"
#include "wallet/rewards/screens/reward_popup.h"
#include "wallet/user_control.h"
#include "wallet/user_profile.h"

namespace {

struct State {
  bool isOpened = false;
  std::vector<int32_t> owned;
  MyLobbyControl::Offers shown, filtered;
} state;
OfferFilter filter;  // outlives the lobby: the store opens as it was left

const ConfiguredSetting settings[] = {
    {"MyLobbyControl.SlideAppearTime", &MyLobbyControl::SlideAppearTime},
    {"MyLobbyControl.MaxEquipBGCount", &MyLobbyControl::MaxEquipBGCount},
    {"MyLobbyControl.ARICon",          &MyLobbyControl::ARICon         },
};

// The preference key of one offer: offer 12 has "mylobby_bg_new_12".
std::string SeenKey(int16_t offerCode) { return fmt::format("mylobby_bg_new_{}", offerCode); }

// Wraps an answer for a server command. The answer may be empty, and it runs before `after`, which
// runs only on success.
auto Told(MyLobbyControl::Answer answer, std::function<void()> after = {}) {
  return [answer = std::move(answer), after = std::move(after)](const Handle& reply) {
    if (answer) answer(reply->isSucceed() ? ResponseCode::OK : reply->code());
    if (reply->isSucceed() && after) after();
  };
}

// The order matters: GetMyLobbyBgStoreItemParm uses the value as an index into its looks table.
enum class Currency { None, Diamond, RhythmPoint, QuarvCoin };
// Paid and free kinds of a currency count as one. Other categories, MYLOBBY_BG among them, give
// None.
Currency CurrencyOf(PaymentCategory category) {
  using enum PaymentCategory;
  if (category == DIAMOND || category == FREE_DIAMOND) return Currency::Diamond;
  if (category == RHYTHM_POINT || category == FREE_RHYTHM_POINT) return Currency::RhythmPoint;
  if (category == QUARVCOIN || category == FREE_QUARVCOIN) return Currency::QuarvCoin;
  return Currency::None;
}

// Refills state.filtered with the offers that pass both the given test and the stored filter.
// Offers whose background isn't in the table are left out. The returned reference is to the shared
// list, so the next Filter or Close changes what the caller sees.
template <class Test>
const MyLobbyControl::Offers& Filter(Test passes) {
  state.filtered.clear();
  for (auto& offer : state.shown) {
    auto background = LobbyBgDataControl::Find(offer->LobbyBgID());
    if (background && passes(*offer) &&
        filter.Passes(MyLobbyControl::IsHaveBgState(background->Code()), background->GroupID()))
      state.filtered.push_back(offer);
  }
  return state.filtered;
}

}  // namespace

// Starts from an empty state, so nothing counts as owned until the server's list or a reward
// comes. The offers must be refreshed before SortTypeReset, which filters them at once.
void MyLobbyControl::Open() {
  Close();
  state.isOpened = true;
  RefreshDisplay();
  SortTypeReset();
  WWWFile::RemoveUnusedRamCacheAll();  // the slideshow's pictures are large
  UpdateMyEquipBG = true;
}
void MyLobbyControl::Close() { state = {}; }

// --- What the player owns.

void MyLobbyControl::getMyLobbyBgList(Answer answer) {
  // A null result means no backgrounds and still answers OK. An unreadable one is logged and
  // answers OK too, with nothing added, so the overlay can start anyway.
  Account::getMyLobbyBgList([answer](const Handle& reply) {
    if (!reply->isSucceed()) return answer(reply->code());
    try {
      if (!reply->result().isNull())
        for (auto& background : fromJson<std::vector<MyLobbyBgContext>>(reply->result()))
          AddMyLobbBgList(background.bgCode);
    } catch (const JsonError& wrong) {
      DebugX::LogError("The player's backgrounds can't be read: {0}", wrong.what());
    }
    answer(ResponseCode::OK);
  });
}
// Codes are dropped while closed, so a late reply can't fill an empty state. A code added twice
// does no harm, as IsHaveBgState only looks for one.
void MyLobbyControl::AddMyLobbBgList(int32_t bgCode) {
  if (state.isOpened) state.owned.push_back(bgCode);
}
bool MyLobbyControl::IsHaveBgState(int32_t bgCode) {
  return std::ranges::find(state.owned, bgCode) != state.owned.end();
}

// --- The slideshow.

void MyLobbyControl::changeLobbyBgList(Answer answer, int32_t bgCode, bool equip) {
  Account::changeLobbyBgList(Told(std::move(answer)), bgCode, equip);
}

void MyLobbyControl::changeMyLobbyBg(Answer answer, int16_t bgCode) {
  Account::changeMyLobbyBg(Told(std::move(answer),
                                [bgCode] {
                                  // Looked up after the server's success. A background that no
                                  // offer sells is tracked as "Basic_BG".
                                  auto offer = FindBgStoreDataFromBgCode(bgCode);
                                  TrackingControl::TrackEvent("08_connecting", "bgImageSetting",
                                                              offer ? offer->AnalyticsData() : "Basic_BG", "", 0);
                                }),
                           bgCode);
}

// --- Offers.

void MyLobbyControl::RefreshDisplay() {
  LobbyBgStoreDataControl::UpdateDisplay();
  state.shown = LobbyBgStoreDataControl::DisplayList();
}

// Changes a copy of the filter, which the overload for OfferFilter then stores and applies.
const MyLobbyControl::Offers& MyLobbyControl::SortSetting(TapSortType tap, HaveSortType have, GroupSortType group) {
  auto choices = filter;
  choices.Choose(tap, have, group);
  return SortSetting(choices);
}
// Here the menu takes the place of the tap: offers are compared by StoreMenuID, and their SellType
// isn't tested.
const MyLobbyControl::Offers& MyLobbyControl::SortSetting(int32_t menu, HaveSortType have, GroupSortType group) {
  filter.Choose(have, group);
  return Filter([menu](auto& offer) { return offer.StoreMenuID() == menu; });
}
const MyLobbyControl::Offers& MyLobbyControl::SortSetting(const OfferFilter& choices) {
  filter = choices;
  return Filter([](auto& offer) { return filter.Passes(offer.SellType()); });
}
void MyLobbyControl::SortTypeReset() {
  // Set before SortSetting, which copies the filter and refills the list. SetSelectedGroupId alone
  // doesn't filter again.
  SetSelectedGroupId(-1);
  SortSetting(TapSortType::ALL, HaveSortType::ALL, GroupSortType::ALL);
}
const MyLobbyControl::Offers& MyLobbyControl::DataList() { return state.filtered; }
const OfferFilter& MyLobbyControl::Chosen() { return filter; }
void MyLobbyControl::SetSelectedGroupId(int32_t groupCode) { filter.groupCode = groupCode; }
int32_t MyLobbyControl::SelectedGroupId() { return filter.groupCode; }

MyLobbyControl::Offer MyLobbyControl::FindBgStoreData(int16_t offerCode) {
  return LobbyBgStoreDataControl::Find(offerCode);
}
MyLobbyControl::Offer MyLobbyControl::FindBgStoreDataFromBgCode(int16_t bgCode) {
  return LobbyBgStoreDataControl::GetStoreData(bgCode);
}

// Marks an offer as seen. False does nothing, so a stored mark isn't taken back here.
void MyLobbyControl::SetNewItem(bool isSeen, int16_t offerCode) {
  if (isSeen) preferences().setInt(SeenKey(offerCode), 1);
}
// True while the offer is unseen, that is, while its stored value is 0.
bool MyLobbyControl::GetNewItem(int16_t offerCode) { return preferences().getInt(SeenKey(offerCode)) == 0; }
void MyLobbyControl::RefreshNewItem() {
  for (auto& offer : state.shown) SetNewItem(true, offer->Code());
}

// --- Buying one.

void MyLobbyControl::buyLobbyBgItem(Answer answer, int16_t offerCode) {
  // Spending is tracked only after success, and before the answer. If the offer can't be found,
  // the currency is None: nothing is tracked, but the answer is still OK.
  Store::buyLobbyBgItem(
      [answer, offerCode](const Handle& reply) {
        if (!reply->isSucceed()) return answer(reply->code());
        auto offer = FindBgStoreData(offerCode);
        auto currency = offer ? CurrencyOf(offer->PaymentCategory()) : Currency::None;
        if (currency == Currency::Diamond) TrackingControl::TrackEvent("01_economy", "useDia", 0);
        if (currency == Currency::RhythmPoint) TrackingControl::TrackEvent("01_economy", "useRP", 0);
        answer(ResponseCode::OK);
      },
      offerCode);
}

// On success the purchase is tracked and answered at once. On failure the loading indicator is
// completed first, then a popup tells the player, and the answer waits for that popup's callback.
// The offer is read without a check, so it must not be null.
void MyLobbyControl::buyLobbyBgItem_IAP(Answer answer, Offer offer) {
  StoreControl::BuyMyLobbyBgIAP(offer, [answer, offer](const PurchaseResult& purchase) {
    if (purchase.result == IAP_RESULT::Ok) {
      TrackingControl::TrackEvent("08_connecting", "bgImage", "paid", "", 0);
      TrackingControl::TrackPurchase({.productID = offer->Sku(),
                                      .productName = offer->AnalyticsData(),
                                      .currency = offer->model->currencyCode,
                                      .price = offer->model->analyticsPrice.value_or(0),
                                      .transactionId = purchase.transactionId,
                                      .skuDetail = purchase.skuDetail,
                                      .purchaseData = purchase.purchaseData,
                                      .dataSignature = purchase.dataSignature});
      return answer(ResponseCode::OK);
    }
    LoadingIndicator::Complete();
    ViewControl::OpenInAppPurchaseResultPopup({}, 0, purchase.result, purchase.responseCode,
                                              [answer, purchase](bool) { answer(purchase.responseCode); });
  });
}

// The event is tracked when the popup is opened, without waiting for closed. The offer must not be
// null.
void MyLobbyControl::OpenBgReward(Offer offer, std::function<void()> closed) {
  auto params = std::make_shared<RewardPopup::Params>();
  params->type = RewardPopup::TYPE::MyLobby;
  params->icon = LocaleControl::GetString(62701001);
  params->title = LocaleControl::GetString(181413023);
  params->btnOkText = LocaleControl::GetString(60204001);
  params->myLobbyData = offer->model;
  ViewControl::OpenPopup("Custom/Popup_Reward", params, ViewControl::Telling(std::move(closed)));

  auto category = offer->PaymentCategory();
  // Store purchases, diamonds and rhythm points count as paid, even from their free kinds.
  // Anything else, QuarvCoin included, is tracked as "freebg".
  bool isPaid = category == PaymentCategory::MYLOBBY_BG || CurrencyOf(category) == Currency::Diamond ||
                CurrencyOf(category) == Currency::RhythmPoint;
  TrackingControl::TrackEvent("08_connecting", "bgImage", isPaid ? "paidbg" : "freebg", "", 0);
}

MyLobbyBgStroreItem::Param MyLobbyControl::GetMyLobbyBgStoreItemParm(const LobbyBgStoreDataControl::Data& offer,
                                                                     MyLobbyBgStroreItem::OPEN_TYPE openType) {
  using Item = MyLobbyBgStroreItem;
  Item::Param p;
  p.openType = openType;
  p.sellName = offer.SellName();
  p.sku = offer.Sku();
  p.startAt = offer.StartAt();
  p.endAt = offer.EndAt();
  // The cast relies on both enums using the same numbers, so a new sell type must be added to both
  // alike.
  p.itemType = Item::ITEM_TYPE(offer.SellType());
  p.leaderItem = offer.LobbyBgID() == UserControl::LeaderBackground();
  p.isNonPurchasable = offer.IsNonPurchasable();
  // Without a background in the table, the name, picture and colors keep the defaults of Param.
  if (auto background = LobbyBgDataControl::Find(offer.LobbyBgID())) {
    p.bgName = background->BgName();
    p.bgPath = background->BgImageSmall();
    p.bgColor = background->ProductBgColor();
    p.titleColor = background->ProductFontColor();
  }

  // A sku decides first, even when the offer also has a price. With neither a sku nor a price
  // above 0, the price fields and sellType keep their defaults.
  if (!offer.Sku().empty()) {
    auto price = StoreControl::GetLocalizedPriceString(offer.Sku(), offer.Price());
    p.priceSymbol = price.symbol;
    p.price = price.amount;
    p.sellType = Item::SELL_TYPE::Inapp;
  } else if (offer.Price() > 0) {
    struct {
      Item::SELL_TYPE type;
      const char* sprite;
    } constexpr looks[] = {
        {Item::SELL_TYPE::None,        ""         },
        {Item::SELL_TYPE::Diamond,     "reward_dm"},
        {Item::SELL_TYPE::RhythmPoint, "reward_rp"},
        {Item::SELL_TYPE::ArenaCoin,   "reward_qc"},
    };
    // FREE_DIAMOND, for example, becomes Currency::Diamond, which is 1, and so takes the second
    // row with "reward_dm".
    auto& look = looks[int(CurrencyOf(offer.PaymentCategory()))];
    p.price = StringExtension::ToCommaSeparatedStringI(int32_t(offer.Price()), 3);
    p.sellType = look.type;
    // The icon is left out when there is no popup root or when the currency is None, whose sprite
    // name is empty.
    if (auto root = PopupRoot::Instance(); root && *look.sprite) p.cashIcon = root->cashSprites->GetSprite(look.sprite);
  }
  return p;
}
