#include "leagues/weekly/rules/fillers.h"

#include "tests/support/test.h"

TEST(Fillers, scoresFallSlowlyToNothing) {
  Random dice(1);
  for (int32_t begin : {INT32_MAX, 1'000'000, 100, 1, 0}) {
    int32_t above = begin;
    for (int i = 0; i < 1000; i++) {
      int32_t score = FillerScore(above, dice);
      EXPECT_GE(score, int32_t(double(float(above) * 0.95f)) - 1);
      EXPECT_TRUE(score < above || (above == 0 && score == 0)) << above;
      above = score;
    }
    EXPECT_LT(above, std::max(begin, 1));
  }
}

TEST(Fillers, songsShareTheScore) {
  struct {
    int32_t score, songs;
    std::vector<int32_t> shares;
  } const cases[] = {
      {1000, 3, {370, 330, 300}          },
      {1000, 5, {240, 220, 200, 180, 160}},
      {7,    2, {4, 3}                   },
      {1000, 1, {1000}                   },
      {1000, 0, {}                       },
  };
  for (auto& [score, songs, shares] : cases) EXPECT_EQ(ShareScore(score, songs), shares) << songs;
}

TEST(Fillers, eachComesOnceAsLongAsThereAreOthers) {
  Random dice(1);
  std::vector<int16_t> codes{3, 7, 8, 100, 2000};
  auto few = DrawFillers(codes, 3, dice), many = DrawFillers(codes, 12, dice);
  EXPECT_EQ(std::set(few.begin(), few.end()).size(), 3u);
  EXPECT_EQ(std::set(many.begin(), many.end()), std::set(codes.begin(), codes.end()));
  EXPECT_EQ(std::set(many.begin() + 5, many.begin() + 10).size(), 5u);
  EXPECT_TRUE(DrawFillers({}, 3, dice).empty());
}
