// What costs a currency of the game: whatever happens, the game and the server have the same balances.
#include "tests/store/real_money.h"
#include "wallet/user_wallet.h"

namespace {

struct Purchase {
  const char* command;
  PaymentCash::TYPE currency;
  int32_t price;
  std::function<void(StoreControl::Bought)> buy;
};

std::vector<Purchase> onePurchaseOfEachKind() {
  using enum PaymentCash::TYPE;
  return {
      {"buyRhythmPoint",   Diamond,     30,
       [](auto done) { StoreControl::BuyRhythmPoint(RhythmPointStoreControl::Find(1), done); }                                   },
      {"buyHeadphone",     Diamond,     5,    [](auto done) { StoreControl::BuyHeadphone(HeadphoneStoreControl::Find(1), done); }},
      {"buyCardPack",      Diamond,     30,   [](auto done) { StoreControl::BuyCardPack(CardStoreControl::Find(1), done); }      },
      {"buyCardPack",      RhythmPoint, 1000, [](auto done) { StoreControl::BuyCardPack(CardStoreControl::Find(5), done); }      },
      {"buySpecialItem",   Diamond,     30,   [](auto done) { StoreControl::BuySpecial(SpecialStoreControl::Find(16), done); }   },
      {"buyRecommendItem", Diamond,     100,
       [](auto done) { StoreControl::BuyRecommend(RecommendStoreControl::Find(13), done); }                                      },
      {"buyInvenExpand",   Diamond,     10,
       [](auto done) {
         StoreControl::BuyCardInvenExpand(CardInvenExpandStoreControl::Find(UserControl::CardInvenExpandCount()),
                                          [done](int32_t result) { done(result, {}); });
       }                                                                                                                         },
  };
}

struct GameCurrencies : testing::Test {
  SignedInGame game;

  void setBalance(PaymentCash::TYPE currency, int32_t amount) {  // half of it paid
    bool isDiamond = currency == PaymentCash::TYPE::Diamond;
    game.player([&](auto& player, auto&) {
      player.user[isDiamond ? "diamond" : "rhythmPoint"] = amount / 2;
      player.user[isDiamond ? "freeDiamond" : "freeRhythmPoint"] = amount - amount / 2;
    });
    (isDiamond ? UserControl::SetPaidDiamond : UserControl::SetPaidRhythmPoint)(amount / 2);
    (isDiamond ? UserControl::SetFreeDiamond : UserControl::SetFreeRhythmPoint)(amount - amount / 2);
  }
  int32_t buy(const Purchase& purchase) {
    std::optional<int32_t> result;
    ProvideList rewards;
    purchase.buy([&](int32_t code, const ProvideList& list) { result = code, rewards = list; });
    EXPECT_TRUE(game.runUntil([&] {
      auto popup = Popup::Focused();  // "try again"
      if (popup && popup->btnOk && popup->btnOk.Interactable()) popup->OnOk();
      return result.has_value();
    }));
    if (!rewards.empty()) take(game, rewards);
    return result.value_or(0);
  }
};

}  // namespace

TEST_F(GameCurrencies, everyKindOfProduct) {
  for (auto& purchase : onePurchaseOfEachKind()) {
    SCOPED_TRACE(purchase.command);
    auto command = std::string("Store.") + purchase.command;
    bool isChecked = command != "Store.buyInvenExpand";  // its caller looks at the balance
    auto requests = game.server.log().size();
    setBalance(purchase.currency, purchase.price - 1);
    EXPECT_EQ(buy(purchase), purchase.currency == PaymentCash::TYPE::Diamond ? -6001 : -6004);
    EXPECT_EQ(game.server.log().size() == requests, isChecked);

    setBalance(purchase.currency, purchase.price);
    game.server.fault(command, "code -6007");
    EXPECT_EQ(buy(purchase), -6007);
    EXPECT_EQ(game.wallet(), game.serverWallet());

    game.server.fault(command, "lost");
    EXPECT_EQ(buy(purchase), 1000);
    EXPECT_EQ(game.wallet(), game.serverWallet());
  }
}

TEST_F(GameCurrencies, cardBookRefuses) {
  setBalance(PaymentCash::TYPE::Diamond, 100);
  game.server.fault("CardBook.regist", "code -9000");
  EXPECT_EQ(buy(onePurchaseOfEachKind()[2]), 1000);
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

// Each price is held against the whole balance; the server has the last word.
TEST_F(GameCurrencies, twoPricesInOneCurrency) {
  auto row = std::make_shared<SpecialStoreData>(*SpecialStoreControl::Find(16)->model);
  row->payment = {int16_t(PaymentCategory::DIAMOND), int16_t(PaymentCategory::FREE_DIAMOND)};
  row->price = {100, 100};
  auto data = std::make_shared<SpecialStoreControl::Data>(row);
  setBalance(PaymentCash::TYPE::Diamond, 150);
  game.server.fault("Store.buySpecialItem", "code -6001");
  auto requests = game.server.log().size();
  EXPECT_EQ(game.answerOf(
                [&](auto done) { StoreControl::BuySpecial(data, [done](int32_t result, auto&&) { done(result); }); }),
            -6001);
  EXPECT_GT(game.server.log().size(), requests);
}

TEST_F(GameCurrencies, giftsLieInTheReceiversMailbox) {
  int64_t friendID = 0;
  game.server.run([&](standin::World& world) { friendID = world.players.add().objectID; });
  setBalance(PaymentCash::TYPE::Diamond, 100);
  EXPECT_EQ(game.answerOf([&](auto done) { StoreControl::SendGiftRhythmPoint(1, 30, friendID, "For you", done); }),
            1000);
  EXPECT_EQ(game.wallet(), game.serverWallet());
  game.server.run([&](standin::World& world) {
    auto& mail = world.players.find(friendID)->list("postBox", "messages").back();
    EXPECT_EQ(mail["description"], Json("For you"));
    EXPECT_EQ(mail["quantity"], Json(3000));
  });
  EXPECT_EQ(game.answerOf([&](auto done) { StoreControl::SendGiftRhythmPoint(3, 300, friendID, "", done); }), -6001);
}

TEST_F(GameCurrencies, growsTheInventoryToItsEnd) {
  int32_t most = UserControl::GetMaxExtendedInvenCount();
  setBalance(PaymentCash::TYPE::Diamond, 10'000);
  for (int steps = 0; CardInvenExpandStoreControl::Find(UserControl::CardInvenExpandCount()); steps++) {
    ASSERT_LT(steps, 100);
    ASSERT_EQ(buy(onePurchaseOfEachKind().back()), 1000);
  }
  EXPECT_EQ(UserControl::CardInvenMaxCount(), most);
  EXPECT_EQ(game.wallet(), game.serverWallet());
  EXPECT_EQ(
      game.answerOf([](auto done) { StoreControl::BuyCardInvenExpand(CardInvenExpandStoreControl::First(), done); }),
      -6006);
}

TEST_F(GameCurrencies, countsOfProducts) {
  EXPECT_EQ(StoreControl::FindRythemCount(1), 0);
  setBalance(PaymentCash::TYPE::Diamond, 1000);
  for (int bought : {1, 2}) {
    EXPECT_EQ(buy(onePurchaseOfEachKind()[0]), 1000);
    ASSERT_EQ(game.answerOf([](auto done) { StoreControl::GetBuyCount(done); }), 1000);
    EXPECT_EQ(StoreControl::FindRythemCount(1), bought);
    EXPECT_EQ(StoreControl::FindCardPackCount(1), 0);
  }
  EXPECT_EQ(buy(onePurchaseOfEachKind()[0]), -6007);  // two for each player
  EXPECT_EQ(StoreControl::IntervalSeconds(), 3600);
  ASSERT_EQ(game.answerOf([](auto done) { StoreControl::GetLimitedBuyCount(done); }), 1000);
  EXPECT_EQ(StoreControl::FindLimitedCount(12), 5);
  EXPECT_LT(StoreControl::IntervalSeconds(), 5);
  StoreControl::Open();  // another sign-in: what is limited isn't sold out, but unknown
  EXPECT_EQ(StoreControl::IntervalSeconds(), 3600);
  StoreControl::Close();
  EXPECT_EQ(StoreControl::FindRythemCount(1), 0);
}
