/*
 * Checks the arithmetic behind card numbers from plain tables, without a game: tiers of R cards by
 * score and level, codes of enhancement levels, and reduced prices. The cases sit mostly at the
 * edges, where a tier, a grade or a price changes over.
 */
#include "cards/rules/card_tiers.h"
#include "cards/rules/enhancement.h"
#include "tests/support/test.h"

using enum CardGrade;

TEST(CardNumbers, tiersOfRCards) {
  // Tiers count from above least and include their upper end: 110 is 10 above, so tier 1 at place
  // 10, while 111 opens tier 2 at place 1. A score of 100 or less gives -1 and tier 0.
  constexpr int32_t least = 100, range = 10;
  struct Case {
    int32_t score, above, tier;
    float place;  // within the tier
  } cases[] = {
      {99,  -1, 0,  -1},
      {100, -1, 0,  -1},
      {101, 1,  1,  1 },
      {110, 10, 1,  10},
      {111, 11, 2,  1 },
      {120, 20, 2,  10},
      {199, 99, 10, 9 },
  };
  for (auto& c : cases) {
    EXPECT_EQ(ScoreRCard(c.score, least), c.above) << c.score;
    EXPECT_EQ(ScoreRCardTier(c.score, least, range), c.tier) << c.score;
    EXPECT_EQ(ModRCardTierValue(c.above, range), c.place) << c.score;
  }
  for (auto [level, tier] : {
           std::pair(1, 1), {10, 1 },
             {11, 2 },
             {99, 10}
  })
    EXPECT_EQ(LevelRCardTier(level, range), tier);

  // Rounds up to a full ten, whatever the name says: 123 gives 130, and 120 stays.
  for (auto [score, full] : {
           std::pair(123, 130), {120, 120},
             {129, 130}
  })
    EXPECT_EQ(GetTensDigit(score), full);
  for (auto [score, fill] : {
           std::pair(100.f, 0.f), {105.f, 0.5f},
             {110.f, 1.f },
             {111.f, 0.1f}
  })
    EXPECT_FLOAT_EQ(FillOfRCardTier(score, least, range), fill) << score;

  // What operators may set by mistake.
  EXPECT_EQ(ScoreRCardTier(150, least, 0), 1);
  EXPECT_EQ(ModRCardTierValue(50, 0), 50);
  EXPECT_EQ(ModRCardTierValue(50, -1), 1);
}

TEST(CardNumbers, enhancementCodes) {
  // C, B, A and S have five codes each, and R goes on from 20, so R at 37 is 20 + 36 = 56. C at 6
  // has to be -1, because 5 already belongs to B at 1.
  const std::tuple<CardGrade, int32_t, int32_t> cases[] = {
      {C,     1,   0  },
      {C,     5,   4  },
      {B,     1,   5  },
      {A,     1,   10 },
      {S,     1,   15 },
      {S,     5,   19 },
      {R,     1,   20 },
      {R,     37,  56 },
      {R,     99,  118},
      {R,     100, 119},
      {C,     6,   -1 },
      {S,     0,   -1 },
      {R,     101, -1 },
      {EMPTY, 1,   -1 },
      {NON,   1,   -1 }
  };
  for (auto& [grade, level, code] : cases) EXPECT_EQ(EnhancementCode(grade, level), code) << int(grade) << " " << level;
}

TEST(CardNumbers, enhancementPrices) {
  // The rate is the percentage taken off, except that 1 leaves the full price. Fractions are
  // dropped: 999 at 50 is 499.5, paid as 499.
  const std::tuple<int32_t, double, int32_t> cases[] = {
      {1000, 1,   1000},
      {1000, 30,  700 },
      {999,  50,  499 },
      {333,  10,  299 },
      {1,    50,  0   },
      {1000, 100, 0   }
  };
  for (auto& [price, rate, paid] : cases) EXPECT_EQ(EnhancementPrice(price, rate), paid) << price << " at " << rate;
}
