/*
 * Reports purchases to the game's analytics. Each overload takes one kind of product and picks the
 * event name, occasion and price that this kind can give. Most hand them to the helpers at the
 * top: TrackSpent for an amount paid in game currency, TrackRewards for what was received,
 * TrackPurchase for a real-money receipt. The inventory step and the artist pack bought with game
 * currency build their events themselves. No state is kept between calls.
 */
#include "store/purchase_tracking.h"

#include "device/tracking/business_events.h"
#include "device/tracking/tracking_control.h"
#include "net/payment_category.h"
#include "wallet/rewards/provide_data.h"
#include "wallet/user_wallet.h"

namespace {

// The event names the currency and the parameter the occasion; the amount goes along as
// "quantity". 30 diamonds spent on an event product give "01_economy", "useDia", "event" and
// quantity 30.
void TrackSpent(const char* event, const std::string& parameter, int32_t price) {
  TrackingControl::TrackEvent({"01_economy", event, parameter, "", {{"quantity", price}}});
}

// Copies each reward's account into a list of its own, so neither a reward nor its Account may be
// null. The list ends with this function: the pointer to it holds only during the call.
void TrackRewards(const ProvideList& rewards, const std::string& parameter, const std::string& valueName) {
  TrackingBusinessControl::Provides provides;
  for (auto& reward : rewards) provides.push_back(*reward->Account);
  TrackingBusinessControl::SendProvideList(&provides, parameter, valueName);
}

// Takes any product that has these four getters. What describes the product comes from it, what
// proves the payment comes unchanged from the purchase result.
void TrackPurchase(const auto& product, const PurchaseResult& purchase) {
  TrackingControl::TrackPurchase({.productID = product.Sku(),
                                  .productName = product.AnalyticsData(),
                                  .currency = product.CurrencyCode(),
                                  .price = product.AnalyticsPrice(),
                                  .transactionId = purchase.transactionId,
                                  .skuDetail = purchase.skuDetail,
                                  .purchaseData = purchase.purchaseData,
                                  .dataSignature = purchase.dataSignature});
}

// Compares text: exactly "1" is an event, and any other code, an empty one included, is normal.
std::string OccasionOf(const auto& product) { return product.EventCode() == "1" ? "event" : "normal"; }

}  // namespace

void PurchaseTracking::Bought(const RecommendStoreControl::Data& product, const ProvideList& rewards) {
  // Payment types 1 and 2 count as diamonds, whatever else as rhythm points.
  bool isInDiamonds = product.PaymentType() == 1 || product.PaymentType() == 2;
  TrackRewards(rewards, "", "Product");
  // Adding 0.5 before the cast rounds to the nearest whole number: 29.99 becomes 30, where the
  // cast alone would give 29.
  TrackSpent(isInDiamonds ? "useDia" : "useRP", "event", int32_t(product.Price() + 0.5));
}
void PurchaseTracking::Bought(const RhythmPointStoreControl::Data& product, const ProvideList& rewards) {
  TrackRewards(rewards, OccasionOf(product), "diaChange");
  TrackSpent("useDia", OccasionOf(product), product.Price());
}
void PurchaseTracking::Bought(const HeadphoneStoreControl::Data& product, const ProvideList& rewards) {
  TrackRewards(rewards, OccasionOf(product), "PopupStore");
  TrackSpent("useDia", OccasionOf(product), product.Price());
}
// The pack doesn't say its currency directly, so its category decides: the premium groups are
// reported as diamonds, the rest as "useRP". No rewards are sent for packs.
void PurchaseTracking::Bought(const CardStoreControl::Data& pack) {
  TrackSpent(IsPaymentTypePremiumCardPack(pack.PaymentCat()) ? "useDia" : "useRP", OccasionOf(pack), pack.Price());
}

// An item may have two prices in different currencies. Each price that is set sends its own event,
// so an item with both sends two, and one without prices sends nothing.
void PurchaseTracking::Bought(const SpecialStoreControl::Data& item) {
  auto track = [](std::optional<int16_t> payment, std::optional<int32_t> price) {
    if (!price) return;
    // A price without a payment type is looked up as category -1. Whatever is neither QuarvCoin
    // nor Diamond is still reported, as "unknown".
    auto currency = PaymentCash::GetPaymentCashType(PaymentCategory(payment.value_or(-1)));
    TrackSpent(currency == PaymentCash::TYPE::QuarvCoin ? "useQuarvCoin"
               : currency == PaymentCash::TYPE::Diamond ? "useDia"
                                                        : "unknown",
               "normal", *price);
  };
  track(item.Payment1(), item.Price1());
  track(item.Payment2(), item.Price2());
}

void PurchaseTracking::Bought(const CardInvenExpandStoreControl::Data& step) {
  // The capacity is read at the moment of the call, so it includes the new places only if
  // UserControl was updated before.
  TrackingBusinessControl::SendBuyInvenExpand({.eventCode = step.EventCode(),
                                               .label = step.AnalyticsData(),
                                               .price = step.Price(),
                                               .capacity = UserControl::CardInvenMaxCount()});
}

void PurchaseTracking::Bought(const ArtistStoreDataControl::Data& pack) {
  using enum ArtistStoreDataControl::PaymentType;
  // QuarvCoin is the fallback: a payment type added to the enum is reported as such until it gets
  // its own branch.
  auto event = pack.PaymentType() == Dia           ? "useDia"
               : pack.PaymentType() == RhythmPoint ? "useRP"
               : pack.PaymentType() == ArenaCoin   ? "useArenacoin"
                                                   : "useQuarvCoin";
  auto price = int32_t(pack.Price());
  // The same price is sent twice, as "quantity" and under the pack's own analytics name, so that
  // sums work over all packs and for a single one.
  TrackingControl::TrackEvent({
      "01_economy", event, "normal", "", {{"quantity", price}, {pack.AnalyticsData(), price}}
  });
}

void PurchaseTracking::Paid(const DiamondStoreControl::Data& product, const PurchaseResult& purchase) {
  TrackRewards(purchase.rewards, "", "IAP");
  TrackPurchase(product, purchase);
}
void PurchaseTracking::Paid(const RecommendStoreControl::Data& product, const PurchaseResult& purchase) {
  TrackRewards(purchase.rewards, "", "Product");
  TrackPurchase(product, purchase);
}
// Sends just the receipt; unlike the other overloads of Paid, it doesn't report the rewards in the
// purchase result.
void PurchaseTracking::Paid(const ArtistStoreDataControl::Data& pack, const PurchaseResult& purchase) {
  TrackPurchase(pack, purchase);
}
void PurchaseTracking::Paid(const PopupListStoreControl::Data& offer, const PurchaseResult& purchase) {
  TrackRewards(purchase.rewards, "", "IAP");
  TrackPurchase(offer, purchase);
}
