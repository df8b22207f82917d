/*
 * Checks how stars are counted, from a single grade up to the sum over a list of songs. The first
 * tests feed plain numbers to the conversions; the later ones build records from JSON or through a
 * small game of made songs and ask for their sums.
 */
#include "stage/rules/stars.h"

#include "data/storage.h"
#include "foundation/json.h"
#include "net/ports.h"
#include "stage/rules/clears.h"
#include "tests/stage/songs.h"

using namespace GameControl;
using enum Difficult;

TEST(Stars, gradesAndBack) {
  // Its row has two stars, a number that gives a grade on hard, so the empty grade there comes
  // from the difficulty.
  constexpr Difficult noDifficulty{3};
  struct Case {
    int32_t stars;
    Difficult difficult;
    std::optional<ScoreGrade> grade;
  } cases[] = {
      {1, EASY,         ScoreGrade::EASY_ONE_STAR  },
      {3, EASY,         ScoreGrade::EASY_THREE_STAR},
      {1, NORMAL,       ScoreGrade::NORMAL_ONE_STAR},
      {2, HARD,         ScoreGrade::HARD_TWO_STAR  },
      {3, HARD,         ScoreGrade::HARD_THREE_STAR},
      {0, HARD,         {}                         },
      {4, EASY,         {}                         },
      {2, noDifficulty, {}                         },
  };
  for (auto& c : cases) {
    EXPECT_EQ(ToScoreGrade(c.stars, c.difficult), c.grade);
    if (c.grade) EXPECT_EQ(ParseStar(int32_t(*c.grade)), c.stars);
  }
  // Grades go on by three from one difficulty to the next: 0 is one star on easy, 4 two on normal,
  // 6 one on hard. So -1 and 9 lie just outside and bring none.
  EXPECT_EQ(ParseStar(-1), 0);
  EXPECT_EQ(ParseStar(9), 0);
}

TEST(Stars, fewerMissesBringMore) {
  constexpr StarLimits song{.one = 30, .two = 15, .three = 5};
  // A limit still belongs to the better side: 5 percent brings three stars, 5.1 only two.
  for (auto [missPercent, stars] : {
           std::pair(0.f, 3), {5.f,   3},
             {5.1f,  2},
             {15.f,  2},
             {30.f,  1},
             {30.1f, 0}
  })
    EXPECT_EQ(CalcMusicStarCountByMissRate(missPercent, song), stars) << missPercent;
  EXPECT_EQ(CalcMusicStarCountByMissRate(0), 3);
  EXPECT_EQ(CalcMusicStarCountByMissRate(1), 0);
}

TEST(Stars, ofARecord) {
  struct Case {
    const char* record;  // as the server sends it
    int32_t easy, normal, hard;
    // A grade on hard counts as a clear of easy too, unless the last argument of ContainsGrade()
    // is false.
    bool isEasyCleared, isEasyClearedItself;
  } cases[] = {
      {R"({"easyScoreGrade":2,"normalScoreGrade":4})",  3, 2, 0, true,  true },
      {R"({"hardScoreGrade":6})",                       0, 0, 1, true,  false},
      {R"({})",                                         0, 0, 0, false, false},
      {R"({"normalScoreGrade":-1,"hardScoreGrade":9})", 0, 0, 0, true,  false},
  };
  for (auto& c : cases) {
    auto record = std::make_shared<Record>(fromText<Record>(c.record));
    EXPECT_EQ(GetRecordStarCount(record), c.easy + c.normal + c.hard) << c.record;
    EXPECT_EQ(GetRecordStarCountByDifficult(record, EASY), c.easy) << c.record;
    EXPECT_EQ(GetRecordStarCountByDifficult(record, NORMAL), c.normal) << c.record;
    EXPECT_EQ(GetRecordStarCountByDifficult(record, HARD), c.hard) << c.record;
    // A difficulty without a name is read as hard here, while GetMusicStarCount() gives 0 for the
    // same value.
    EXPECT_EQ(GetRecordStarCountByDifficult(record, Difficult(7)), c.hard) << c.record;
    EXPECT_EQ(ContainsGrade(record, EASY), c.isEasyCleared) << c.record;
    EXPECT_EQ(ContainsGrade(record, EASY, false), c.isEasyClearedItself) << c.record;
  }
  EXPECT_EQ(GetRecordStarCount(nullptr), 0);
  EXPECT_FALSE(ContainsGrade(nullptr, EASY));
}

TEST(Stars, ofManySongs) {
  Songs game({aSong(1), aSong(2), aSong(3)});
  game.cleared(1, EASY, 3);
  game.cleared(1, HARD, 2)->hardAllPerfect = true;
  game.cleared(2, HARD, 1)->hardAllPerfect = false;
  auto& all = MusicControl::DisplayList();
  EXPECT_EQ(ExtractStarCount(all, &GetRecordStarCount), 6);
  EXPECT_EQ(ExtractStarCount(all, [](auto& each) { return GetRecordStarCountByDifficult(each, HARD); }), 3);
  // Song 1 counts once for its flag, not with its two stars.
  EXPECT_EQ(GetAllSuperPerfectStarCount(all, HARD), 1);
  EXPECT_EQ(GetMusicStarCount(1, HARD), 2);
  EXPECT_EQ(GetMusicStarCount(1, Difficult(7)), 0);
  CalcStarCountAll();
  EXPECT_EQ(StarCountAll_, 6);
}

TEST(Stars, aRecordThatCantBeReadCostsItself) {
  Songs game({aSong(1)});
  NetPorts::OpenRecords(Json::parse(R"([{"musicID":1,"easyScoreGrade":0},{"musicID":"x"},{"musicID":900}])"));
  // The entry with a text as its ID is dropped alone. The extra parentheses keep the comma of the
  // template from splitting the macro's arguments.
  EXPECT_EQ((Storage<int16_t, Record>::Count()), 2);
  EXPECT_EQ(GetMusicStarCount(1, EASY), 1);
  EXPECT_EQ(GetMusicStarCount(900, EASY), 0);
}
