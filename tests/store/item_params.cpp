#include "store/item_params.h"

#include "data/config.h"
#include "store/store_control.h"
#include "tests/store/tables.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_items.h"

namespace {

constexpr int16_t menu = 7;

std::string said(const StoreItemParam& cell) {
  return fmt::format("{}{}{}{}", cell.priceSymbol, cell.price, cell.isCount ? " " + cell.count : "",
                     cell.isSoldout ? " sold out" : "");
}

struct ItemParams : testing::Test {
  SignedInGame game;
  DateTime now = TimeControl::CurrentTime();
};

}  // namespace

TEST_F(ItemParams, recommended) {
  UserControl::AddMembershipReward({.code = "29", .product = "21", .totalCount = "30"});
  StoreControl::CountMap() = {
      {1, 1},
      {2, 1},
      {3, 1},
      {4, 1}
  };
  StoreControl::LimitedCountMap() = {
      {2, 0}
  };
  struct Case {
    const char* what;
    std::function<void(RecommendStoreData&)> change;
    const char* expected;
  } cases[] = {
      {"game money",      [](auto& row) { row.price = 99.5; },                                                   "99.5"                   },
      {"limited for all", [](auto& row) { row.sellType = 1, row.buyCount = 3; },                                 "0 Limited: 1/3 sold out"},
      {"of the day",      [](auto& row) { row.onedaySell = true, row.buyCount = 2; },                            "0 1/2 today"            },
      {"membership",
       [](auto& row) { row.paymentCategory = PaymentCategory::MEMBERSHIP, row.product = 21, row.buyCount = 1; },
       "0 1/1 sold out"                                                                                                                   },
  };
  std::vector<RecommendStoreData> rows;
  for (auto& c : cases) {
    rows.push_back(product<RecommendStoreData>(int16_t(rows.size() + 1), menu));
    rows.back().index = int16_t(rows.size());
    rows.back().sizeType = 2;
    c.change(rows.back());
  }
  rows.push_back(product<RecommendStoreData>(9, menu + 1));
  openTable(rows);
  RecommendStoreControl::Open();
  auto cells = StoreItemParams::GetRecommendParams(menu);
  ASSERT_EQ(cells.size(), std::size(cases));
  for (size_t i = 0; i < cells.size(); i++) EXPECT_EQ(said(*cells[i]), cases[i].expected) << cases[i].what;
  auto membership = std::dynamic_pointer_cast<RecommendStoreItemParam>(cells.back());
  EXPECT_EQ(membership->remainDays, "Days left: 2");
}

// Wide ones stand first. What the player has of them is told, and whether it can be used here.
TEST_F(ItemParams, special) {
  using enum PaymentCategory;
  StoreControl::SpecialUserBuyCountMap() = {
      {1, 2}
  };
  UserControl::SetThemeChanger(4);
  for (auto category : {SELECT_CARD, SELECT_ARTIST, SELECT_GROUP})
    UserControl::AddSelectCardCount(category, 2, int32_t(3 - UserControl::FindSelectCardCount(category, 2)));
  auto taken = [](GameConfig tickets) { return fmt::format("3 use, takes {}", ConfigControl::GetSafe(0, tickets)); };
  struct Case {
    PaymentCategory category;
    int16_t size;
    std::string held;
  } cases[] = {
      {THEME_CHANGER, 2, "4"                                             },
      {SELECT_CARD,   2, "3 use"                                         },
      {SELECT_ARTIST, 1, taken(GameConfig::SPECIAL_STORE_ARTIST_SELECT_A)},
      {SELECT_GROUP,  1, taken(GameConfig::SPECIAL_STORE_GROUP_SELECT_A) },
      {DIAMOND,       2, "-"                                             },
  };
  std::vector<SpecialStoreData> rows;
  for (auto& c : cases) {
    auto& row = rows.emplace_back(product<SpecialStoreData>(int16_t(rows.size() + 1), menu));
    row.index = int16_t(10 - row.code);
    row.sizeType = c.size;
    row.paymentCategory = c.category;
    row.itemDetailCode = 2;
    row.price = {1500, 20};
    row.payment = {int16_t(DIAMOND), std::nullopt};
  }
  rows[0].buyCount = 2;
  rows[0].onedaySell = true;
  rows[4].payment[1] = int16_t(QUARVCOIN);
  openTable(rows);
  SpecialStoreControl::Open();

  std::string order;
  for (auto& cell : StoreItemParams::GetSpecialParams(menu)) {
    order += fmt::format("{} ", cell->code);
    auto& item = dynamic_cast<SpecialStoreItemParam&>(*cell);
    auto held = item.isInventory ? std::to_string(item.specialitemcount) : "-";
    if (item.isUse) held += " use";
    if (item.isOnlyUseItem) held += ", takes " + item.usedCount;
    EXPECT_EQ(held, cases[cell->code - 1].held);
    EXPECT_EQ(said(item), cell->code == 1 ? "1,500 2/2 today sold out" : "1,500");
    EXPECT_EQ(item.isSecondPrice, cell->code == 5);
  }
  EXPECT_EQ(order, "4 3 5 2 1 ");
}

TEST_F(ItemParams, cardPacks) {
  using enum PaymentCategory;
  struct Case {
    PaymentCategory category;
    const char* look;
  } cases[] = {
      {CARD_PACK_NORMAL,    "normal "    },
      {CARD_PACK_PREMIUM_5, "shines "    },
      {CARD_PACK_PRISM,     "shines "    },
      {CARD_PACK_YEAR_2018, "shines year"},
      {LIMITED_CARD_SELECT, ""           },
  };
  std::vector<CardStoreData> rows;
  for (auto& c : cases) {
    rows.push_back(product<CardStoreData>(int16_t(rows.size() + 1), menu));
    rows.back().paymentCategory = c.category;
    rows.back().price = 1200;
  }
  rows.push_back(product<CardStoreData>(9, menu + 1));
  openTable(rows);
  CardStoreControl::Open();
  auto cells = StoreItemParams::GetCardPackParams(menu, {});
  ASSERT_EQ(cells.size(), std::size(cases));
  for (size_t i = 0; i < cells.size(); i++) {
    auto& pack = dynamic_cast<CardPackStoreItemParam&>(*cells[i]);
    EXPECT_EQ(said(pack), "1,200");
    auto look = fmt::format("{}{}{}", pack.isNormal ? "normal " : "", pack.isReflection ? "shines " : "",
                            pack.isYears ? "year" : "");
    EXPECT_EQ(look, cases[i].look) << i;
  }
}

TEST_F(ItemParams, aBonusSpeaksForItsDiamonds) {
  auto always = DiamondStoreControl::Find(2)->Events.at(0)->model;  // the demo's bonus ends in the middle of the day
  always->timeStartAt.reset();
  always->timeEndAt.reset();
  CashPurchaseEventDataControl::Open();
  DiamondStoreControl::Open();
  auto diamonds = DiamondStoreControl::Find(2);
  auto bonus = diamonds->Events.at(0);
  auto cellOf = [](int16_t code) {
    for (auto& cell : StoreItemParams::GetDiamondParams())
      if (cell->code == code) return cell;
    return Shared<StoreItemParam>();
  };
  EXPECT_EQ(cellOf(2)->productName, bonus->ProductName());
  EXPECT_EQ(cellOf(2)->count, "0/1");
  bonus->PaymentCount = 1;  // the player has had it
  EXPECT_EQ(cellOf(2)->productName, diamonds->ProductName());
  EXPECT_FALSE(cellOf(2)->isCount);
}

TEST_F(ItemParams, timeLeft) {
  auto end = [](DateTime time) { return TimeExtension::DateTimeToUnixTimeMs(time); };
  using namespace std::chrono_literals;
  auto forever = product<SpecialStoreData>(1), days = product<SpecialStoreData>(2),
       daily = product<SpecialStoreData>(3);
  days.timeEndAt = daily.timeEndAt = end(now + 50h + 30s);
  daily.onedaySell = true;
  openTable(std::vector{forever, days, daily});
  SpecialStoreControl::Open();
  auto left = [](int16_t code) { return StoreItemParams::UpdateItem(StorePopup::TYPE::Special, code); };
  EXPECT_EQ(left(1), "");
  EXPECT_EQ(left(2), "2d 2h left");
  auto midnight = DateTime(now.Year(), now.Month(), now.Day()) + 24h;
  EXPECT_EQ(left(3), TimeControl::GetTimeString(midnight - TimeControl::CurrentTime()) + " left");
  EXPECT_EQ(left(4), "");
}

TEST_F(ItemParams, roomForCards) {
  auto now = StoreItemParams::GetInvenExpandParam();
  EXPECT_EQ(now->currentQuantity, "200 / 300");
  EXPECT_FALSE(now->isPriceMax);
  UserControl::SetCardInvenExpandCount(CardInvenExpandStoreControl::MaxExpandCount());
  EXPECT_TRUE(StoreItemParams::GetInvenExpandParam()->isPriceMax);
}
