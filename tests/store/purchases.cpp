// What the player buys in the store's window, by touches, against the server.
#include "device/kits/purchases.h"

#include "device/kits/stand_ins.h"
#include "store/store_control.h"
#include "tests/store/real_money.h"
#include "tests/store/store_visit.h"

namespace {

using Tab = StorePopup::TYPE;

struct Purchases : testing::Test {
  StoreVisit game;
  Purchases() { StandIns::Set("purchase", "paid"); }
  ~Purchases() { StandIns::Clear(); }
};

}  // namespace

TEST_F(Purchases, everyKindAndAnswer) {
  struct Case {
    Tab tab;
    int16_t code;
    const char *command, *answer;  // empty: the server's own
    const char* told;
    Tab after;
    StoreControl::Counts& (*counts)();  // null: nothing was bought
  } cases[] = {
      {Tab::RhythmPoint, 1,  "",               "",           "Store_Buy Reward Notice_1Btn ", Tab::RhythmPoint, &StoreControl::RythemCountMap        },
      {Tab::Headphone,   1,  "",               "",           "Store_Buy Reward Notice_1Btn ", Tab::Headphone,   &StoreControl::HeadPhoneCountMap     },
      {Tab::Special,     16, "",               "",           "Store_Buy Reward Notice_1Btn ", Tab::Special,     &StoreControl::SpecialUserBuyCountMap},
      {Tab::Recommend,   11, "",               "",           "Store_Buy Reward Notice_1Btn ", Tab::Recommend,   &StoreControl::CountMap              },
      {Tab::Diamond,     1,  "",               "",           "Store_Buy Reward Notice_1Btn ", Tab::Diamond,     &StoreControl::DiamondCountMap       },
      {Tab::Headphone,   1,  "buyHeadphone",   "code -6001", "Store_Buy ",                    Tab::Diamond,     nullptr                              },
      {Tab::Headphone,   1,  "buyHeadphone",   "code -6004", "Store_Buy ",                    Tab::RhythmPoint, nullptr                              },
      {Tab::Headphone,   1,  "buyHeadphone",   "code -6031", "Store_Buy ",                    Tab::Headphone,   nullptr                              },
      {Tab::Headphone,   1,  "buyHeadphone",   "code -6007", "Store_Buy Notice_1Btn ",        Tab::Headphone,   nullptr                              },
      {Tab::Headphone,   1,  "buyHeadphone",   "code -6002", "Store_Buy Notice_1Btn ",        Tab::Headphone,   nullptr                              },
      {Tab::InvenExpand, 1,  "",               "",           "Store_Buy Notice_1Btn ",        Tab::InvenExpand, nullptr                              },
      {Tab::InvenExpand, 2,  "buyInvenExpand", "code -6006", "Store_Buy Notice_1Btn ",        Tab::InvenExpand, nullptr                              },
  };
  game.enter(Tab::NewBanner);
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", int(c.tab), c.code, c.answer));
    if (*c.answer) game.server.fault(fmt::format("Store.{}", c.command), c.answer, 1);
    auto before = c.counts ? c.counts()[c.code] : 0;
    game.show(c.tab);
    game.touch(c.code);
    EXPECT_EQ(game.readAll(), c.told);
    EXPECT_EQ(game.tab(), c.after);
    if (c.counts) EXPECT_EQ(c.counts()[c.code], before + 1);
    game.server.mend();
  }
}

TEST_F(Purchases, cancelled) {
  game.enter(Tab::NewBanner);
  for (auto [tab, code] : {
           std::pair(Tab::RhythmPoint, 1),
           {Tab::CardPack,    1 },
           {Tab::Special,     16},
           {Tab::Recommend,   11},
           {Tab::Diamond,     1 },
           {Tab::InvenExpand, 1 }
  }) {
    SCOPED_TRACE(int(tab));
    game.show(tab);
    auto requests = game.server.log().size();
    game.touch(int16_t(code));
    EXPECT_EQ(game.readAll("btnX"), "Store_Buy ");
    EXPECT_EQ(game.tab(), tab);
    EXPECT_EQ(game.server.log().size(), requests);
  }
}

TEST_F(Purchases, forMoney) {
  struct Case {
    const char *payment, *answer, *told;  // answer: of the server; empty: its own
    int64_t bought;
  } cases[] = {
      {"cancel",         "",           "Store_Buy Notice_1Btn ",        0},
      {"error:no money", "",           "Store_Buy Notice_1Btn ",        0},
      {"paid",           "code -6011", "Store_Buy Notice_1Btn ",        0},
      {"paid",           "",           "Store_Buy Reward Notice_1Btn ", 1},
  };
  game.enter(Tab::Diamond);
  for (auto& c : cases) {
    SCOPED_TRACE(c.payment);
    StandIns::Set("purchase", c.payment);
    if (*c.answer) game.server.fault("Store.buyDiamondBegin", c.answer);
    game.touch(1);
    EXPECT_EQ(game.readAll(), c.told);
    EXPECT_EQ(game.tab(), Tab::Diamond);
    EXPECT_EQ(StoreControl::FindDiamondCount(1), c.bought);
  }
  EXPECT_EQ(openOrders(), 0);
}

// Nothing below the payment panel can be reached meanwhile, and a second touch pays once.
TEST_F(Purchases, throughThePaymentPanel) {
  StandIns::Set("purchase", "ask");
  game.enter(Tab::Diamond);
  game.touch(1);
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("Popup_Store_Buy/btnOk").empty(); }));
  game.run(0.5);
  game.tap("Popup_Store_Buy/btnOk");
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("Purchase/Pay").empty(); }));
  EXPECT_THROW(game.tap("Popup_Store/btnX"), std::exception);
  game.back();
  game.run(0.5);
  EXPECT_TRUE(game.window());
  game.tap("Purchase/Pay");
  EXPECT_THROW(game.tap("Purchase/Pay"), std::exception);
  EXPECT_EQ(game.readAll(), "Reward Notice_1Btn ");
  EXPECT_EQ(LocalOrders().size(), 1);
  EXPECT_EQ(StoreControl::FindDiamondCount(1), 1);
}
