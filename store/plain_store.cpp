/*
 * Lists the products of all the stores in one popup and carries out what the player buys there.
 * Each product becomes an Offer with its price as text and a function that buys it, so the popup
 * needn't know the store behind it. A button carries its offer's name, by which the click finds
 * the offer again. A coroutine then awaits the purchase, shows the rewards and the result one
 * after the other, and builds the list anew, as counts and products may have changed. Opening and
 * closing keep a flag that tells the rest of the game whether the store is in view.
 */
#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/purchase.h"
#include "app/popups/view_control.h"
#include "app/ports/store.h"
#include "app/texts/locale.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "store/points/point_reward_control.h"
#include "store/rules/payment_category.h"
#include "store/store_assist.h"
#include "store/store_control.h"
#include "wallet/user_wallet.h"

// The store as long as it has no window: a list of all products that are on sale, one button each.

namespace {

using enum PaymentCash::TYPE;
using Purchase = std::function<void(std::function<void(const PurchaseResult&)>)>;

// The functions below fill it by position, so a field put anywhere but at the end shifts their
// values.
struct Offer {
  StorePopup::TYPE tab;
  std::string table;  // with the code its button's name: "Diamond3"
  int32_t code, name;
  std::string price;
  Purchase buy;
  int16_t pointReward = -1;
  int32_t membership = 0;
  StoreControl::Counts* counts = nullptr;  // that the purchase is added to
  bool isForMoney = false;
};

// The currency must be one of the first four, Diamond to QuarvCoin: their values 0 to 3 are the
// index into names. QuarvCoin with 5 gives "5 coins".
std::string In(PaymentCash::TYPE currency, int64_t amount) {
  constexpr std::string_view names[] = {"diamonds", "rhythm points", "headphones", "coins"};
  return fmt::format("{} {}", StringExtension::ToCommaSeparatedStringL(amount, 3), names[size_t(currency)]);
}
std::string InMoney(const std::string& sku, double price) {
  auto shown = StoreControl::GetLocalizedPriceString(sku, price);
  return shown.symbol + shown.amount;
}

// Two overloads turn a store's function into a Purchase; the type of its callback decides which
// one fits. This one is for callbacks that get a code and rewards. PurchaseResult::result isn't
// set by it, so success has to be read from responseCode.
template <class Data>
Purchase Buying(void (*buy)(const Shared<Data>&, StoreControl::Bought), const Shared<Data>& data) {
  return [=](auto done) {
    buy(data,
        [done](int32_t result, const ProvideList& rewards) { done({.responseCode = result, .rewards = rewards}); });
  };
}
template <class Data>
Purchase Buying(void (*buy)(const Shared<Data>&, StoreControl::OnPurchaseResultCallback), const Shared<Data>& data) {
  // Here the store fills in the whole PurchaseResult, and it is passed on as it is.
  return [=](auto done) { buy(data, done); };
}

// The offers keep a pointer to counts, and Buy writes through it after the purchase. It has to be
// a map that outlives the popup, not a local copy.
void AddPriced(std::vector<Offer>& offers, StorePopup::TYPE tab, const char* table, const auto& list, auto buy,
               StoreControl::Counts& counts) {
  for (auto& data : list)
    offers.push_back({tab, table, data->Code(), data->ProductName(), In(data->GetBuyPaymentCashType(), data->Price()),
                      Buying(buy, data), -1, 0, &counts});
}

void AddRecommended(std::vector<Offer>& offers) {
  for (auto& data : RecommendStoreControl::DisplayList()) {
    // Either sign is enough: an item with an SKU is sold for money whatever its SellType.
    bool isForMoney = data->SellType() == 2 || !data->Sku().empty();
    // A price in game currency is rounded to whole units by adding 0.5 before the cut: 299.9999
    // becomes 300, where the cast alone would give 299.
    offers.push_back(
        {StorePopup::TYPE::Recommend, "Recommend", data->Code(), data->ProductName(),
         isForMoney ? InMoney(data->Sku(), data->Price())
                    : In(data->GetBuyPaymentCashType(), int64_t(data->Price() + 0.5)),
         isForMoney ? Buying(&StoreControl::BuyRecommendIAP, data) : Buying(&StoreControl::BuyRecommend, data),
         data->PointRewardCode(), data->ProductCode(), &StoreControl::CountMap(), isForMoney});
  }
}

void AddSpecial(std::vector<Offer>& offers) {
  for (auto& data : SpecialStoreControl::DisplayList()) {
    // Up to two payments are joined, as in "100 diamonds + 5 headphones". A payment without
    // category or amount is left out, and the plus sign appears only if something precedes it, so
    // a lone second payment reads "5 headphones".
    std::string price;
    for (auto [payment, amount] : {
             std::pair(data->Payment1(), data->Price1()), {data->Payment2(), data->Price2()}
    })
      if (payment && amount)
        price += (price.empty() ? "" : " + ") + In(StoreControl::GetCashType(PaymentCategory(*payment)), *amount);
    offers.push_back({StorePopup::TYPE::Special, "Special", data->Code(), data->ProductName(), price,
                      Buying(&StoreControl::BuySpecial, data), -1, 0, &StoreControl::SpecialUserBuyCountMap()});
  }
}

std::vector<Offer> AllOffers() {
  std::vector<Offer> offers;
  for (auto& data : DiamondStoreControl::DisplayList())
    offers.push_back({StorePopup::TYPE::Diamond, "Diamond", data->Code(), data->ProductName(),
                      InMoney(data->Sku(), data->Price()),
                      [data](auto done) {
                        // Not made by Buying, because the product has to hear of the events
                        // through OnPurchase before the popup goes on and rebuilds the list.
                        StoreControl::BuyDiamond(data, [data, done](const PurchaseResult& result) {
                          data->OnPurchase(result.events);
                          done(result);
                        });
                      },
                      -1, 0, &StoreControl::DiamondCountMap(), true});
  AddPriced(offers, StorePopup::TYPE::RhythmPoint, "RhythmPoint", RhythmPointStoreControl::DisplayList(),
            &StoreControl::BuyRhythmPoint, StoreControl::RythemCountMap());
  AddPriced(offers, StorePopup::TYPE::Headphone, "Headphone", HeadphoneStoreControl::DisplayList(),
            &StoreControl::BuyHeadphone, StoreControl::HeadPhoneCountMap());
  // A copy, so that removing packs doesn't touch the store's own list.
  auto packs = CardStoreControl::DisplayList();
  std::erase_if(packs, [](auto& pack) { return pack->IsAD(); });
  AddPriced(offers, StorePopup::TYPE::CardPack, "CardPack", packs, &StoreControl::BuyCardPack,
            StoreControl::CardPackCountMap());
  AddRecommended(offers);
  AddSpecial(offers);
  // Offers just the step that belongs to the present count, and nothing if Find has none. As the
  // list is rebuilt after a purchase, the following step can then take its place. No counter goes
  // with it: counts stays null.
  if (auto step = CardInvenExpandStoreControl::Find(UserControl::CardInvenExpandCount()))
    offers.push_back({StorePopup::TYPE::InvenExpand, "InvenExpand", step->Code(), step->ProductName(),
                      In(Diamond, step->Price()), [step](auto done) {
                        StoreControl::BuyCardInvenExpand(step,
                                                         [done](int32_t result) { done({.responseCode = result}); });
                      }});
  return offers;
}

// --- What follows a purchase.

using Closed = std::function<void(bool)>;

// Buy waits until closed is called, so every branch has to hand it on to its popup, directly or
// through done. A branch that forgot it would leave the store hidden for good.
void TellResult(const Offer& offer, const PurchaseResult& bought, const Closed& closed) {
  auto done = [closed] { closed(true); };
  // For money, result says how it went, and the popup receives it together with the code. The
  // codes below are for purchases with game currency, where 1000 is success.
  if (offer.isForMoney)
    return ViewControl::OpenInAppPurchaseResultPopup({}, offer.membership, bought.result, bought.responseCode, closed);
  switch (bought.responseCode) {
    case 1000:
      offer.membership > 0 ? ViewControl::OpenMembershipCompletePopup({}, offer.membership, closed)
                           : void(ViewControl::OpenBuySucceedPopup(done));
      break;
    case -6001:
      ViewControl::OpenDiamondShortagePopup(done);
      break;
    case -6004:
      ViewControl::OpenRhythmPointShortagePopup(done);
      break;
    case -6031:
      ViewControl::OpenQuarvCoinShortagePopup(done);
      break;
    case -6007:
      ViewControl::OpenItemUpdatePopup(done);
      break;
    default:
      ViewControl::OpenBuyFailedByExceptPopup(done);
  }
}

bool isViewing = false;

}  // namespace

// The popup itself. Its offers are replaced as a whole by List, so nothing may hold on to an
// element of offers_ across a purchase.
class PlainStorePopup : public Popup {
 public:
  struct Params : PopupParams {
    StorePopup::TYPE tab{};
  };

  void OnBuild() override {
    Popup::OnBuild();
    List();
  }
  void OnBuy(Ref<Object> button) {
    // Codes may repeat from one store to another; the table in front tells "Diamond3" from
    // "Headphone3". A button whose name matches no offer does nothing.
    auto offer = std::ranges::find(offers_, button->name, [](auto& one) { return NameOf(one); });
    if (offer != offers_.end()) CoroutineTaskManager::AddTask(Buy(Ref<PlainStorePopup>(this), *offer));
  }

  Ref<Object> products, product;
  FIELDS(PlainStorePopup, Popup, products, product, OnBuy)

 private:
  std::vector<Offer> offers_;

  static std::string NameOf(const Offer& offer) { return fmt::format("{}{}", offer.table, offer.code); }

  void List() {
    offers_ = AllOffers();
    auto tab = GetParam<Params>()->tab;
    // Brings the requested tab to the front and keeps the order within both parts. With Headphone,
    // the headphones come first, then diamonds, rhythm points and the rest as AllOffers lists
    // them.
    std::ranges::stable_partition(offers_, [tab](auto& offer) { return offer.tab == tab; });
    auto list = products->find("viewport/content");
    // List also runs after a purchase, when the buttons of the previous round are still there.
    for (auto& old : list->children()) old->destroy();
    for (auto& offer : offers_) {
      auto button = product->clone(list);
      // OnBuy looks the offer up by this name, so both have to use NameOf.
      button->name = NameOf(offer);
      button->find("name")->get<Label>()->text = LocaleControl::GetString(offer.name);
      button->find("price")->get<Label>()->text = offer.price;
      button->setActive(true);
    }
  }

  // Static, with its own copy of the offer and a Ref to the popup: the popup may be gone when an
  // await returns, and List replaces the offers.
  static Task Buy(Ref<PlainStorePopup> store, Offer offer) {
    LoadingIndicator::Active();
    auto bought = co_await answered<PurchaseResult>(offer.buy);
    LoadingIndicator::Complete();
    // Each kind of purchase has its own sign of success, as those in game currency don't set
    // result.
    bool isOk = offer.isForMoney ? bought.result == IAP_RESULT::Ok : bought.responseCode == 1000;
    // Counted before List runs again, so the new list is built with the raised count.
    if (isOk && offer.counts) ++(*offer.counts)[int16_t(offer.code)];

    if (store) store->Hide();
    auto type = offer.tab == StorePopup::TYPE::CardPack ? StoreBuyType::CardPack : StoreBuyType::NONE;
    // Shown whether or not the purchase succeeded: one for money may fail and still bring the
    // goods of an earlier purchase that was settled first.
    co_await answered<bool>([&](auto done) {
      ViewControl::PlayPurchaseDonePopup(bought.rewards.empty() ? nullptr : &bought.rewards, done,
                                         type == StoreBuyType::CardPack, true, true, type);
    });
    co_await answered<bool>([&](auto done) { TellResult(offer, bought, done); });
    // Points are claimed only after a success, and once the player has closed the result.
    if (isOk && PointRewardControl::CheckDataCode(offer.pointReward))
      co_await answered<>(&StoreAssist::ClaimPointRewards);
    // Asked again, as the popup may have been destroyed while the others were open. The purchase
    // is complete by then; only the new list is dropped.
    if (!store) co_return;
    // Before List, which reads the recommended products from this display list.
    RecommendStoreControl::UpdateDisplayList();
    store->List();
    store->Show();
  }
};
COMPONENT(PlainStorePopup)
static Layouts::For<PlainStorePopup> popup{"Prefabs/Popup/Custom/Popup_Plain_Store"};

void StoreAssist::Open(StorePopup::TYPE tab, Done closed, Done loaded, PaymentCategory, int16_t) {
  auto params = std::make_shared<PlainStorePopup::Params>();
  params->title = "Store";
  params->useBtnX = true;
  params->tab = tab;
  isViewing = true;
  OnStoreOpen(true);
  // The closing callback resets the flag before it calls closed, so a caller that asks
  // IsViewingStore there, or opens the store again, finds the right state.
  ViewControl::OpenPopup("Custom/Popup_Plain_Store", params, [closed](auto&&...) {
    isViewing = false;
    OnStoreOpen(false);
    if (closed) closed();
  });
  // Called as soon as OpenPopup returns, without waiting for the popup to close.
  if (loaded) loaded();
}
bool StoreAssist::IsViewingStore() { return isViewing; }

// Filled during static initialization, so that callers reach the store through Ports alone. Both
// questions, whether it is in view and whether it exists, are answered by the same flag.
static const bool isFilled = [] {
  Ports::StoreAssist_Open = [](StorePopup::TYPE tab, const Ports::StoreEvent& closed, const Ports::StoreEvent& loaded,
                               PaymentCategory category,
                               int32_t menu) { StoreAssist::Open(tab, closed, loaded, category, int16_t(menu)); };
  Ports::StoreAssist_IsViewingStore = &StoreAssist::IsViewingStore;
  Ports::StoreAssist_HasInstance = &StoreAssist::IsViewingStore;
  return true;
}();
