#include "store/store_control.h"

#include "cards/book/card_book_control.h"
#include "net/payment_category.h"
#include "net/response_code.h"
#include "store/store_state.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_wallet.h"

StoreState storeState;

namespace {

constexpr double purchaseSeconds = 60;

// One price. The server has the last word: here each one is held against the whole balance.
struct Cost {
  PaymentCash::TYPE currency;
  int64_t amount;
};
using Costs = std::vector<Cost>;

struct Currency {
  int32_t (*balance)();
  bool (*decrease)(int32_t);
  int32_t shortage;  // the result when there isn't enough
};
const Currency* CurrencyOf(PaymentCash::TYPE type) {  // null: it is neither checked nor debited here
  static constexpr Currency diamond{&UserControl::Diamond, &UserControl::DecreaseDiamond,
                                    ResponseCode::TOO_FEW_DIAMONDS},
      rhythmPoint{&UserControl::RhythmPoint, &UserControl::DecreaseRhythmPoint, ResponseCode::TOO_FEW_RHYTHM_POINTS},
      coin{&UserControl::QuarvCoin, &UserControl::DecreaseQuarvCoin, ResponseCode::TOO_FEW_COINS};
  switch (type) {
    case PaymentCash::TYPE::Diamond:
      return &diamond;
    case PaymentCash::TYPE::RhythmPoint:
      return &rhythmPoint;
    case PaymentCash::TYPE::QuarvCoin:
      return &coin;
    default:
      return nullptr;
  }
}

int32_t Shortage(const Costs& costs) {  // of the first that the player can't pay
  for (auto& cost : costs)
    if (auto currency = CurrencyOf(cost.currency); currency && currency->balance() < cost.amount)
      return currency->shortage;
  return ResponseCode::OK;
}
void Pay(const Costs& costs) {
  for (auto& cost : costs)
    if (auto currency = CurrencyOf(cost.currency)) currency->decrease(int32_t(cost.amount));
}

void Buy(Handle (*buy)(Store::Rewards, int16_t code), int16_t code, const Costs& costs,
         const StoreControl::Bought& done) {
  if (auto shortage = Shortage(costs); shortage != ResponseCode::OK) return done(shortage, {});
  buy(
      [costs, done](const Handle& reply, const std::vector<RecentProvide>& provided) {
        if (!reply->isSucceed()) return done(reply->code(), {});
        Pay(costs);
        HandOver(ProvideControl::CreateList(provided), done);
      },
      code)
      ->setTimer(purchaseSeconds, purchaseSeconds);
}

using SendGift = Handle (*)(Reply<>, int16_t code, int64_t target, std::string description);
void Send(SendGift send, int16_t code, int32_t price, int64_t target, const std::string& text,
          const StoreControl::Answer& done) {
  Costs costs{
      {PaymentCash::TYPE::Diamond, price}
  };
  if (auto shortage = Shortage(costs); shortage != ResponseCode::OK) return done(shortage);
  send(
      [costs, done](const Handle& reply) {
        if (reply->isSucceed()) Pay(costs);
        done(ResultOf(reply));
      },
      code, target, text)
      ->setTimer(purchaseSeconds, purchaseSeconds);
}

}  // namespace

// The card book gets what it misses at the next sign-in, so its failure is no reason to withhold the goods.
void HandOver(ProvideList rewards, const StoreControl::Bought& done) {
  CardBookControl::RegistWithProvideList(rewards, [rewards, done](int32_t result) {
    if (result != ResponseCode::OK) DebugX::LogWarning("the card book refused bought cards: {0}", result);
    done(ResponseCode::OK, rewards);
  });
}

void StoreControl::Open() {
  Close();
  storeState.isOpened = true;
}
void StoreControl::Close() { storeState.Forget(); }
bool StoreControl::IsOpened() { return storeState.isOpened; }

PaymentCash::TYPE StoreControl::GetCashType(PaymentCategory payment) {
  auto type = PaymentCash::GetCashType(payment);
  return type == PaymentCash::TYPE::NONE ? PaymentCash::TYPE::Diamond : type;
}

// --- For the game's own currencies.

void StoreControl::BuyRhythmPoint(const Shared<RhythmPointStoreControl::Data>& data, Bought done) {
  Buy(&Store::buyRhythmPoint, data->Code(),
      {
          {data->GetBuyPaymentCashType(), data->Price()}
  },
      done);
}
void StoreControl::BuyHeadphone(const Shared<HeadphoneStoreControl::Data>& data, Bought done) {
  Buy(&Store::buyHeadphone, data->Code(),
      {
          {data->GetBuyPaymentCashType(), data->Price()}
  },
      done);
}
void StoreControl::BuyCardPack(const Shared<CardStoreControl::Data>& data, Bought done) {
  Buy(&Store::buyCardPack, data->Code(),
      {
          {data->GetBuyPaymentCashType(), data->Price()}
  },
      done);
}
void StoreControl::BuyRecommend(const Shared<RecommendStoreControl::Data>& data, Bought done) {
  Buy(&Store::buyRecommendItem, data->Code(),
      {
          {data->GetBuyPaymentCashType(), int64_t(data->Price() + 0.5)}
  },
      done);
}
void StoreControl::BuySpecial(const Shared<SpecialStoreControl::Data>& data, Bought done) {
  Costs costs;
  auto add = [&](std::optional<int16_t> payment, std::optional<int32_t> price) {
    if (payment && price) costs.push_back({GetCashType(PaymentCategory(*payment)), *price});
  };
  add(data->Payment1(), data->Price1());
  add(data->Payment2(), data->Price2());
  Buy(&Store::buySpecialItem, data->Code(), costs, done);
}
void StoreControl::BuyArtistPack(const Shared<ArtistStoreDataControl::Data>& data, Bought done) {
  using enum PaymentCash::TYPE;
  using Payment = ArtistStoreDataControl::PaymentType;
  static const std::map<Payment, PaymentCash::TYPE> currencies{
      {Payment::Dia,         Diamond    },
      {Payment::RhythmPoint, RhythmPoint},
      {Payment::ArenaCoin,   ArenaCoin  },
      {Payment::QuarvCoin,   QuarvCoin  }
  };
  auto currency = currencies.find(data->PaymentType());
  if (currency == currencies.end()) return done(ResponseCode::EXCEPT, {});
  Buy(&Store::buyArtistPack, data->Code(),
      {
          {currency->second, int64_t(data->Price())}
  },
      done);
}

void StoreControl::BuyCardInvenExpand(const Shared<CardInvenExpandStoreControl::Data>& data, Answer done) {
  Store::buyInvenExpand([data, done](const Handle& reply) {
    if (reply->isSucceed() && data->PaymentCat() == PaymentCategory::CARD_INVENTORY_EXPAND) {
      int32_t places = data->Quantity() + data->BonusQuantity();
      UserControl::DecreaseDiamond(data->Price());
      UserControl::SetCardInvenExpandCount(UserControl::CardInvenExpandCount() + places);
      UserControl::SetCardInvenMaxCount(UserControl::CardInvenMaxCount() + places);
    }
    done(ResultOf(reply));
  })->setTimer(purchaseSeconds, purchaseSeconds);
}

// --- Gifts.

void StoreControl::SendGiftCardPack(int16_t code, int32_t price, int64_t target, const std::string& text, Answer done) {
  Send(&Store::buyCardPack, code, price, target, text, done);
}
void StoreControl::SendGiftHeadPhone(int16_t code, int32_t price, int64_t target, const std::string& text,
                                     Answer done) {
  Send(&Store::buyHeadphone, code, price, target, text, done);
}
void StoreControl::SendGiftRhythmPoint(int16_t code, int32_t price, int64_t target, const std::string& text,
                                       Answer done) {
  Send(&Store::buyRhythmPoint, code, price, target, text, done);
}
