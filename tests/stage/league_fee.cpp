#include "stage/rules/league_fee.h"

#include "tests/support/test.h"

TEST(LeagueFee, eachPlayCostsMore) {
  using enum LeagueFee::Currency;
  struct Case {
    int32_t day, plays;
    LeagueFee expected;
  } cases[] = {
      {3, 0,  {Headphone, 1}   }, // today's song: two free plays
      {3, 1,  {Headphone, 1}   },
      {3, 2,  {Diamond, 5}     },
      {3, 3,  {Diamond, 10}    },
      {3, 4,  {Diamond, 15}    },
      {3, 20, {Diamond, 15}    },
      {1, 0,  {RhythmPoint, 10}}, // a past day
      {1, 3,  {RhythmPoint, 10}},
      {1, 4,  {RhythmPoint, 20}},
      {1, 6,  {RhythmPoint, 40}},
      {1, 20, {RhythmPoint, 50}},
  };
  using enum CommonCodes;
  std::map<CommonCodes, std::vector<int32_t>> values{
      {STARLEAGUE_PLAY_FREE_COUNT,           {2}                 },
      {STARLEAGUE_HEADPHONE_USE,             {1}                 },
      {STARLEAGUE_PLAY_FEE_COST,             {5, 10, 15}         },
      {STARLEAGUE_PLAY_FEE_TYPE,             {0}                 },
      {STARLEAGUE_PLAY_FEE_COST_NUMBER,      {3}                 },
      {STARLEAGUE_PAST_PLAY_FEE_COST,        {10, 20, 30, 40, 50}},
      {STARLEAGUE_PAST_PLAY_FEE_TYPE,        {3}                 },
      {STARLEAGUE_PAST_PLAY_FEE_COST_NUMBER, {5}                 },
  };
  auto valueOf = [&](CommonCodes code, int32_t index) { return values.at(code).at(size_t(index)); };
  constexpr int32_t today = 3;
  for (auto& c : cases) {
    auto fee = FeeOfLeaguePlay(c.day, today, c.plays, valueOf);
    EXPECT_EQ(std::pair(fee.currency, fee.amount), std::pair(c.expected.currency, c.expected.amount))
        << "day " << c.day << ", play " << c.plays;
  }

  auto withoutTables = [](CommonCodes, int32_t) { return 0; };
  EXPECT_EQ(FeeOfLeaguePlay(1, today, 9, withoutTables).amount, 0);
  EXPECT_EQ(FeeOfLeaguePlay(today, today, 9, withoutTables).amount, 0);
}
