/*
 * Checks how a tally of collected cards becomes a grade, level, points and gauge, and when one
 * group displaces the best so far. Both tests walk tables of named cases and need no game.
 */
#include "cards/book/rules/card_book_grade.h"

#include "cards/book/rules/showpiece.h"
#include "tests/support/test.h"

using enum CardGrade;

TEST(CardBookGrade, ofWhatWasCollected) {
  // The worth of a card from C to R. Nine C and one S make 9 + 4 = 13 points, more than the 10 of
  // all C, so the group is B on its way to 20.
  constexpr BookValues usual{1, 2, 3, 4, 5};
  struct Case {
    const char* what;
    BookTally tally;
    CardGrade grade;
    // With R cards the points are their number: six of twenty over four themes are level 2, and
    // the next level is 20 / 4 = 5 cards on, at 11. The last target is the full 20.
    int32_t level, point, next;
    float gauge;
    BookValues values = usual;
  } cases[] = {
      {"nothing", {10, 2, 0, 0}, NON, 0, 0, 10, 0},
      {"no card can be had", {0, 0, 0, 0}, NON, 0, 0, 0, 0},
      {"nine C and one S", {10, 2, 0, 13}, B, 0, 13, 20, 0.65f},
      {"all C", {10, 2, 0, 10}, C, 0, 10, 10, 1},
      {"six R cards of twenty", {20, 4, 6, 3}, R, 2, 6, 11, 6 / 11.f},
      {"sixteen R cards", {20, 4, 16, 3}, R, 4, 16, 20, 0.8f},
      {"all R, 13 cards over 11 themes", {13, 11, 13, 0}, R, 11, 13, 13, 1},
      {"... and 31 over 7", {31, 7, 31, 0}, R, 7, 31, 31, 1},
      {"an unfinished gauge doesn't look full", {30, 2, 0, 58}, B, 0, 58, 60, 58 / 60.f - 0.015f},
      {"exactly 95 percent", {30, 2, 0, 57}, B, 0, 57, 60, 0.95f},
      {"a short gauge", {10, 2, 0, 19}, B, 0, 19, 20, 0.95f},
      {"the tables lack grade R", {10, 2, 0, 45}, S, 0, 0, 0, 0, {1, 2, 3, 4, std::nullopt}},
  };
  for (auto& c : cases) {
    auto info = GradeOfBook(c.tally, c.values);
    EXPECT_EQ(info.grade, c.grade) << c.what;
    EXPECT_EQ(info.currentLevel, c.level) << c.what;
    EXPECT_EQ(info.currentPoint, c.point) << c.what;
    EXPECT_EQ(info.nextPoint, c.next) << c.what;
    EXPECT_EQ(info.isMaxLevel, info.grade == R && info.currentLevel == info.maxLevel) << c.what;
    // 58 of 60 is above 0.95 and shows 0.015 less, while 57 of 60, exactly 0.95, stays as it is.
    EXPECT_FLOAT_EQ(GaugeOfBook(info), c.gauge) << c.what;
  }
}

TEST(CardBookGrade, theBestGroup) {
  BookRank best{R, 2, 0.5f, DateTime(2026, 1, 2)};
  struct Case {
    const char* what;
    BookRank group;
    bool overtakes;
  } cases[] = {
      {"without cards",         {NON, 0, 0, DateTime(2026, 2, 1)},  false},
      {"a lower grade",         {S, 0, 1, DateTime(2026, 2, 1)},    false},
      {"a higher level",        {R, 3, 0.1f, DateTime(2026, 1, 1)}, true },
      {"a fuller gauge",        {R, 2, 0.6f, DateTime(2026, 1, 1)}, true },
      {"the same, newer",       {R, 2, 0.5f, DateTime(2026, 1, 3)}, true },
      {"the same, just as old", {R, 2, 0.5f, DateTime(2026, 1, 2)}, false},
  };
  // Grade, level, gauge and date decide in that order, and a tie in all four leaves the best in
  // place.
  for (auto& c : cases) EXPECT_EQ(Overtakes(c.group, best, 100), c.overtakes) << c.what;
  EXPECT_TRUE(Overtakes({.grade = C}, {.grade = NON}, 100));
}
