// What no server and no device's store should send. Nothing may break, and a purchase comes to its end all the same.
#include "tests/store/real_money.h"
#include "tests/support/random_json.h"

TEST(StoreRandomInput, answersToReceipts) {
  SignedInGame game;
  StandIns::Set("purchase", "paid");
  RandomJson random({"recentProvidedList", "effectedEvent", "tag", "item", "quantity", "context", "code", "count"});
  for (int i = 0; i < 150; i++) {
    auto result = random.value().text();
    game.server.fault("Store.buyDiamondCheck", fmt::format(R"(code 1000 {{"result":{}}})", result));
    buy(game);
    if (!StoreControl::IsUncompletedProduct()) continue;
    std::optional<IAP_RESULT> settled;
    StoreControl::UpdateIncompleteTransaction([&](const PurchaseResult& ended) { settled = ended.result; }, false);
    ASSERT_TRUE(game.runUntil([&] { return settled.has_value(); })) << result;
    EXPECT_EQ(*settled, IAP_RESULT::Ok) << result;
  }
  EXPECT_EQ(openOrders(), 0);
  StandIns::Clear();
}

TEST(StoreRandomInput, whatThePlayerHas) {
  SignedInGame game;
  RandomJson random({"code", "count", "category", "product", "totalCount", "buyCnt", "diamondStoreCode", "point",
                     "pointDataCode", "isAvailable", "themeList", "grade"});
  struct Fetch {
    const char* command;
    void (*ask)(StoreControl::Answer);
  } fetches[] = {
      {"getPurchaseEvent",       &StoreControl::GetPurchaseEvent                                 },
      {"getBuyCount",            &StoreControl::GetBuyCount                                      },
      {"getMembership",          &StoreControl::GetMembership                                    },
      {"getConsumableItemCount", &StoreControl::GetConsumableItemCount                           },
      {"getStoreCardPackPoint",
       [](auto done) { StoreControl::GetPointRewardInfo([done](auto&&) { done(1000); }, false); }},
  };
  for (int i = 0; i < 60; i++)
    for (auto& fetch : fetches) {
      auto result = random.value().text();
      game.server.fault(std::string("Store.") + fetch.command, fmt::format(R"(code 1000 {{"result":{}}})", result));
      EXPECT_NE(game.answerOf(fetch.ask), 0) << fetch.command << " " << result;
    }
}

TEST(StoreRandomInput, receipts) {
  SignedInGame game;
  RandomJson random({"productId", "payload", "json"});
  int64_t number = 0;
  ASSERT_EQ(game.answerOf([&](auto done) {
    Store::buyDiamondBegin(
        [&, done](const Handle& reply, std::optional<int64_t> begun) {
          number = begun.value_or(0);
          done(reply->code());
        },
        1, "1.0.0", Channel::ANDROID);
  }),
            1000);
  for (int i = 0; i < 60; i++)
    EXPECT_EQ(game.answerOf([&](auto done) {
      Store::buyDiamondCheck([done](const Handle& reply, auto&&) { done(reply->code()); }, number,
                             random.value().text(), Channel::ANDROID)
          ->setExternalOption(1);
    }),
              -6024);
}
