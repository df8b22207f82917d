#include "events/missions/rules/periods.h"
#include "events/pass/rules/tiers.h"
#include "tests/support/test.h"

TEST(MissionPeriods, turnAtTwo) {
  struct Case {
    DateTime now, day, week;
  } cases[] = {
      {{2026, 12, 22, 1, 59, 59}, {2026, 12, 22, 2}, {2026, 12, 28, 2}}, // a Tuesday: still Monday's missions
      {{2026, 12, 22, 2},         {2026, 12, 23, 2}, {2026, 12, 28, 2}},
      {{2026, 12, 21, 1, 59},     {2026, 12, 21, 2}, {2026, 12, 21, 2}}, // a Monday
      {{2026, 12, 21, 2},         {2026, 12, 22, 2}, {2026, 12, 28, 2}},
      {{2026, 12, 20, 23},        {2026, 12, 21, 2}, {2026, 12, 21, 2}},
      {{2028, 2, 28, 12},         {2028, 2, 29, 2},  {2028, 3, 6, 2}  },
      {{2028, 3, 1, 0, 30},       {2028, 3, 1, 2},   {2028, 3, 6, 2}  },
      {{2026, 12, 31, 23, 59},    {2027, 1, 1, 2},   {2027, 1, 4, 2}  },
  };
  for (auto& c : cases) {
    EXPECT_EQ(EndOfMissionDay(c.now).ToString(), c.day.ToString()) << c.now.ToString();
    EXPECT_EQ(EndOfMissionWeek(c.now).ToString(), c.week.ToString()) << c.now.ToString();
  }
}

TEST(PassTiers, pointsWithinATier) {
  struct Case {
    int32_t experience, begins, needs, points;
    float gauge;
  } cases[] = {
      {640,    600,    100,    40,    0.4f},
      {600,    600,    100,    0,     0   },
      {700,    600,    100,    100,   1   }, // the server hasn't raised it yet
      {750,    600,    100,    100,   1   },
      {2900,   2900,   0,      0,     1   }, // the last one
      {40'000, 32'000, 16'000, 8'000, 0.5f}, // more than 16 bits hold
  };
  for (auto& c : cases) {
    auto progress = ProgressInTier(c.experience, c.begins, c.needs);
    EXPECT_EQ(progress.points, c.points) << c.experience;
    EXPECT_FLOAT_EQ(progress.gauge, c.gauge) << c.experience;
  }
}

TEST(PassTiers, whichRewardIsShownInLarge) {
  struct Case {
    Highlight of;
    int16_t shown;
  } cases[] = {
      {{0, 12, 30, false}, 30}, // what the premium pass would lead to
      {{0, 12, 30, true},  20}, // what comes next
      {{20, 20, 30, true}, 30},
      {{30, 30, 30, true}, 30},
      {{20, 12, 30, true}, 20}, // it isn't reached yet
      {{0, 21, 25, true},  0 }, // there is none
      {{0, 3, 9, false},   0 },
  };
  for (auto& c : cases)
    EXPECT_EQ(HighlightTier(c.of, [](int16_t tier) { return tier % 10 == 0; }), c.shown) << c.of.current;
}
