#include "specialstores/backgrounds/rules/bg_status.h"
#include "specialstores/packs/rules/clip_choice.h"
#include "specialstores/packs/rules/pack_sale.h"
#include "specialstores/shop/rules/line_up.h"
#include "specialstores/shop/rules/pay_check.h"
#include "tests/support/test.h"

TEST(ClipChoice, byOrderAndNumberOfClips) {
  struct Case {
    ClipOrder order;
    size_t count;
    std::vector<int32_t> chosen;
    int draws;
  } cases[] = {
      {ClipOrder::First,  3, {0, 0, 0},       0},
      {ClipOrder::InTurn, 3, {0, 1, 2, 0, 1}, 0},
      {ClipOrder::InTurn, 1, {0, 0},          0},
      {ClipOrder::Any,    3, {2, 2},          2},
      {ClipOrder::Any,    1, {0},             0},
      {ClipOrder::Any,    0, {0},             0},
      {ClipOrder(7),      3, {0, 0},          0},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} of {}", int(c.order), c.count));
    int16_t next = 0;
    int draws = 0;
    for (int32_t expected : c.chosen)
      EXPECT_EQ(ChooseClip(c.order, c.count, next, [&](int32_t below) { return ++draws, below - 1; }), expected);
    EXPECT_EQ(draws, c.draws);
  }
}

TEST(PackSale, whatThePlayerCanDo) {
  constexpr int64_t now = 1000;
  struct Case {
    bool isOwned, isOnlyShown;
    int64_t start, end;
    PackSale expected;
  } cases[] = {
      {true,  false, 0,    500,  PackSale::Owned    },
      {false, true,  0,    500,  PackSale::OnlyShown},
      {false, false, 0,    0,    PackSale::Open     },
      {false, false, 500,  0,    PackSale::Open     },
      {false, false, 0,    2000, PackSale::Open     },
      {false, false, 500,  2000, PackSale::Running  },
      {false, false, 1500, 0,    PackSale::Coming   },
      {false, false, 1500, 2000, PackSale::Coming   },
      {false, false, 0,    500,  PackSale::Ended    },
      {false, false, 100,  500,  PackSale::Ended    },
  };
  for (auto& c : cases)
    EXPECT_EQ(SaleOf(c.isOwned, c.isOnlyShown, c.start, c.end, now), c.expected) << c.start << " " << c.end;
}

TEST(LineUp, onSaleAndNext) {
  auto term = [](int from, int to) {
    return Term(DateTime(2026, 5, from), to ? DateTime(2026, 5, to) : DateNone, 0, 0);
  };
  std::map<int16_t, Term> terms{
      {3, term(1,  10)},
      {5, term(5,  20)}, // lies over the first
      {8, term(15, 25)},
      {9, term(12, 0) }
  };
  struct Case {
    int day;
    std::optional<int16_t> known, onSale;
    int next;  // 0: none
  } cases[] = {
      {2,  {}, 3, 5 },
      {6,  {}, 5, 12},
      {6,  3,  3, 12}, // the other one began before: nothing is due
      {13, {}, 9, 15},
      {28, {}, 9, 0 },
  };
  for (auto& c : cases) {
    auto found = LineUpsAt(terms, DateTime(2026, 5, c.day, 12), c.known);
    EXPECT_EQ(found.onSale, c.onSale) << c.day;
    EXPECT_EQ(found.nextStart, c.next ? DateTime(2026, 5, c.next) : DateNone) << c.day;
  }
  EXPECT_FALSE(LineUpsAt({}, DateTime(2026, 5, 1)).onSale);
}

TEST(LineUp, nextFreeRefresh) {
  DateTime midnight(2026, 5, 3), evening(2026, 5, 2, 18);
  EXPECT_EQ(NextFreeRefresh(DateTime(2026, 5, 2, 23, 59, 30), DateLast), midnight);
  EXPECT_EQ(NextFreeRefresh(DateTime(2026, 5, 2, 9), evening), evening);
  EXPECT_EQ(NextFreeRefresh(DateTime(2026, 5, 2, 9), DateTime(2026, 5, 8)), midnight);
}

TEST(PayCheck, whatIsMissing) {
  using enum PaymentCash::TYPE;
  const Purse purse{.diamonds = 100, .rhythmPoints = 1000, .coins = 10, .freePlaces = 2};
  struct Case {
    PaymentCash::TYPE currency;
    int32_t price, cards, expected;
  } cases[] = {
      {Diamond,     100,  2, 1000 },
      {Diamond,     101,  0, -6001},
      {RhythmPoint, 1001, 0, -6004},
      {QuarvCoin,   11,   0, -6031},
      {ArenaCoin,   9999, 0, 1000 },
      {Diamond,     101,  3, -7010},
  };
  for (auto& c : cases) EXPECT_EQ(PayCheck(c.currency, c.price, c.cards, purse), c.expected) << c.price;
}

TEST(BgStatus, whatTheButtonDoes) {
  struct Case {
    BgOffer offer;
    BgStatus expected;
  } cases[] = {
      {{},                                                  BgStatus::NotHave  },
      {{.isOwned = true, .isOver = true},                   BgStatus::Have     },
      {{.isOwned = true, .isInSlideshow = true},            BgStatus::Using    },
      {{.isOver = true, .isOfEvent = true, .isLink = true}, BgStatus::OldDay   },
      {{.isOfEvent = true},                                 BgStatus::Event    },
      {{.isOfEvent = true, .isLink = true},                 BgStatus::LinkEvent},
  };
  for (auto& c : cases) EXPECT_EQ(StatusOf(c.offer), c.expected);
}
