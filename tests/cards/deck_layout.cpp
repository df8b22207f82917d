/*
 * Checks the places of a deck's cards and of the labels above them against worked tables. Up to
 * six cards stand in one row; from seven on the upper row takes the larger half, so 9 gives 5 and
 * 4. Rows are centred on x = 0 with a step of interval.x, apart from special cases: two cards
 * share one spot, labels widen some gaps, and 13 or 14 cards are shifted by -2.5.
 */
#include "cards/rules/deck_layout.h"

#include "tests/support/test.h"

TEST(DeckLayout, placesOfCards) {
  constexpr Vec2 interval{85, -116};
  struct Case {
    int32_t count;
    bool hasSummary;
    std::vector<double> upper, lower;  // from left to right
    double top;
  } cases[] = {
      {1,  false, {0},                                               {},                              0  },
      {2,  false, {0, 0},                                            {},                              0  },
      {3,  false, {-85, 0, 85},                                      {},                              -50},
      {3,  true,  {-95, 0, 95},                                      {},                              -50},
      {4,  false, {-127.5, -42.5, 42.5, 127.5},                      {},                              -50},
      {4,  true,  {-143.5, -58.5, 58.5, 143.5},                      {},                              -50},
      {5,  true,  {-170, -85, 0, 85, 170},                           {},                              -50},
      {6,  false, {-212.5, -127.5, -42.5, 42.5, 127.5, 212.5},       {},                              -50},
      {7,  false, {-127.5, -42.5, 42.5, 127.5},                      {-85, 0, 85},                    0  },
      {8,  false, {-127.5, -42.5, 42.5, 127.5},                      {-127.5, -42.5, 42.5, 127.5},    0  },
      {9,  false, {-170, -85, 0, 85, 170},                           {-127.5, -42.5, 42.5, 127.5},    0  },
      {10, false, {-170, -85, 0, 85, 170},                           {-170, -85, 0, 85, 170},         0  },
      {11, false, {-212.5, -127.5, -42.5, 42.5, 127.5, 212.5},       {-170, -85, 0, 85, 170},         0  },
      {13, false, {-257.5, -172.5, -87.5, -2.5, 82.5, 167.5, 252.5}, {-215, -130, -45, 40, 125, 210}, 0  },
      {14,
       false,     {-257.5, -172.5, -87.5, -2.5, 82.5, 167.5, 252.5},
       {-257.5, -172.5, -87.5, -2.5, 82.5, 167.5, 252.5},
       0                                                                                                 },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} cards{}", c.count, c.hasSummary ? " below labels" : ""));
    for (int32_t i = 0; i < c.count; ++i) {
      auto upper = int32_t(c.upper.size());
      // The lower row starts where the upper one ends: of 7 cards, i = 4 is the first below, at x
      // = -85 and y = -116.
      Vec2 expected = i < upper ? Vec2{c.upper[size_t(i)], c.top} : Vec2{c.lower[size_t(i - upper)], interval.y};
      EXPECT_EQ(PlaceOfDeckCard(i, c.count, c.hasSummary, interval), expected) << i;
    }
  }
}

TEST(DeckLayout, labelsStandAboveTheirCards) {
  auto placesOf = [](int32_t count) {
    std::vector<float> places;
    for (int32_t i = 0; i < count; ++i) places.push_back(PlaceOfDeckSummary(i, count, 95));
    return places;
  };
  EXPECT_EQ(placesOf(1), (std::vector<float>{0}));
  // Two labels stand over the middles of the two pairs that four cards below labels form: (-143.5
  // - 58.5) / 2 = -101. Three labels share the x of the three cards below them.
  EXPECT_EQ(placesOf(2), (std::vector<float>{-101, 101}));
  EXPECT_EQ(placesOf(3), (std::vector<float>{-95, 0, 95}));
}
