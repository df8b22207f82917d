#include "stage/rules/record_update.h"

#include "foundation/record.h"
#include "tests/support/test.h"

using namespace GameControl;

TEST(RecordUpdate, whatAPlayChanges) {
  constexpr Grades hardTwoStars{
      {{}, {}, ScoreGrade::HARD_TWO_STAR}
  };
  const ClearedPlay play{.score = 500, .timeMs = 1000, .grades = hardTwoStars, .isSameMonth = true, .season = 7};
  auto with = [&](auto change) {
    ClearedPlay changed = play;
    change(changed);
    return changed;
  };
  struct Case {
    const char* name;
    std::string before;
    ClearedPlay play;
    bool isBest;
    std::string after;  // only what matters
  } cases[] = {
      {"better",
       R"({"highscore":400,"updatedAt":10,"worldRecordHighscore":450,"worldrecordUpdatedAt":20,"hardScoreGrade":6})",                                      play,                                                true,
       R"({"highscore":500,"updatedAt":1000,"worldRecordHighscore":500,"worldrecordUpdatedAt":1000,"seasonCode":7,"hardScoreGrade":7,"hardAllPerfect":false})"                                                                                                                                                                                    },
      {"worse, with a better grade before",
       R"({"highscore":600,"updatedAt":10,"worldRecordHighscore":600,"worldrecordUpdatedAt":20,"seasonCode":7,"hardScoreGrade":8,"hardAllPerfect":true})",
       play,                                                                                                                                                                                                    false,
       R"({"highscore":600,"updatedAt":10,"worldRecordHighscore":600,"worldrecordUpdatedAt":20,"seasonCode":7,"hardScoreGrade":8,"hardAllPerfect":true})"                                                                                                                                                                                         },
      {"the first of a season",
       R"({"highscore":600,"updatedAt":10,"worldRecordHighscore":900,"worldrecordUpdatedAt":20,"seasonCode":6,"hardScoreGrade":8,"hardAllPerfect":true})",
       play,                                                                                                                                                                                                    true,
       R"({"highscore":600,"updatedAt":10,"worldRecordHighscore":500,"worldrecordUpdatedAt":1000,"seasonCode":7,"hardScoreGrade":8,"hardAllPerfect":true})"                                                                                                                                                                                       },
      {"without a season",                  R"({"highscore":400,"updatedAt":10})",                                                                         with([](auto& p) { p.season = -1; }),                true,
       R"({"highscore":500,"updatedAt":1000,"seasonCode":-1,"hardScoreGrade":7,"hardAllPerfect":false})"                                                                                                                                                                                                                                          },
      {"the month has ended meanwhile",     R"({"highscore":400,"updatedAt":10,"worldRecordHighscore":900,"seasonCode":7})",
       with([](auto& p) { p.isSameMonth = false; }),                                                                                                                                                            true,
       R"({"highscore":0,"updatedAt":1000,"worldRecordHighscore":900,"seasonCode":7,"hardScoreGrade":7,"hardAllPerfect":false})"                                                                                                                                                                                                                  },
      {"the clock went back",               R"({"highscore":400,"updatedAt":5000,"worldRecordHighscore":900,"seasonCode":7})",                             play,
       true,                                                                                                                                                                                                           R"({"highscore":500,"updatedAt":5001,"worldRecordHighscore":900,"seasonCode":7,"hardScoreGrade":7,"hardAllPerfect":false})"},
      {"without a star",                    R"({"highscore":600})",                                                                                        with([](auto& p) { p.grades = {}, p.season = -1; }), false,
       R"({"highscore":600})"                                                                                                                                                                                                                                                                                                                     },
  };
  for (auto& c : cases) {
    auto record = fromText<Record>(c.before);
    EXPECT_EQ(UpdateRecord(record, c.play), c.isBest) << c.name;
    EXPECT_EQ(toText(record), toText(fromText<Record>(c.after))) << c.name;
  }
}

TEST(RecordUpdate, theFirstClear) {
  ClearedPlay play{.score = 500,
                   .timeMs = 1000,
                   .grades = {{{}, ScoreGrade::NORMAL_THREE_STAR, {}}},
                   .isAllSuperPerfect = true,
                   .isSameMonth = true,
                   .season = 7};
  auto expected = [](std::string text) { return toText(fromText<Record>(text)); };
  EXPECT_EQ(
      toText(NewRecord(12, play)),
      expected(
          R"({"musicID":12,"highscore":500,"worldRecordHighscore":500,"worldrecordUpdatedAt":1000,"updatedAt":1000,"seasonCode":7,"normalScoreGrade":5,"easyAllPerfect":false,"normalAllPerfect":true,"hardAllPerfect":false})"));
  play.season = -1;
  play.isSameMonth = play.isAllSuperPerfect = false;
  EXPECT_EQ(
      toText(NewRecord(12, play)),
      expected(
          R"({"musicID":12,"highscore":0,"updatedAt":1000,"seasonCode":-1,"normalScoreGrade":5,"easyAllPerfect":false,"normalAllPerfect":false,"hardAllPerfect":false})"));
}
