#include "events/attendance/rules/month_grid.h"
#include "events/attendance/rules/playtime_steps.h"
#include "events/hub/rules/premium_box.h"
#include "foundation/time.h"
#include "tests/support/test.h"

TEST(Calendar, monthsInRowsOfSeven) {
  struct Case {
    DateTime now;
    int32_t days, first, weeks;
  } cases[] = {
      {{2026, 2, 11},  28, 0, 4}, // begins on a Sunday
      {{2024, 2, 29},  29, 4, 5},
      {{2026, 1, 31},  31, 4, 5},
      {{2026, 8, 1},   31, 6, 6},
      {{2026, 12, 31}, 31, 2, 5},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.now.ToString());
    EXPECT_EQ(DaysInMonth(c.now), c.days);
    EXPECT_EQ(FirstDayOfWeek(c.now), c.first);
    EXPECT_EQ(NumberOfWeek(c.now), c.weeks);
    EXPECT_EQ(CalculateThisDay(c.now, c.first), 1);
    EXPECT_EQ(CalculateThisDay(c.now, CellOfDay(c.now)), c.now.Day());
  }
}

TEST(Calendar, bonusesStandAtTheirDays) {
  ConsecutiveGauge gauge{-434.25, 368, 28};
  EXPECT_DOUBLE_EQ(gauge.PositionOf(7), -233.69);
  EXPECT_DOUBLE_EQ(gauge.PositionOf(28), 368);
  EXPECT_NEAR(gauge.FillAmount(10, 802.25), 10 / 28., 1e-6);
  EXPECT_EQ(gauge.FillAmount(28, 802.25), 1);
  EXPECT_EQ(gauge.FillAmount(40, 802.25), 1);
  EXPECT_EQ((ConsecutiveGauge{0, 560, 0}.FillAmount(5, 560)), 0) << "a month without bonuses";
}

TEST(PlayedTime, storesWholeMinutes) {
  constexpr int32_t most = 3600;
  PlayedTime time{0, 59};
  time.StoreMinutes();
  EXPECT_EQ(time.stored, 0);
  time.AddSecond(most);
  time.StoreMinutes();
  EXPECT_EQ(time.stored, 60);
  time.pending = 161;  // after a song
  time.StoreMinutes();
  EXPECT_EQ(time.stored, 180);
  EXPECT_EQ(time.pending, 41);
  for (int32_t stored : {3600, 4000}) {  // it ends with the last step
    time = {stored, 0};
    time.AddSecond(most);
    EXPECT_EQ(time.Sum(), most);
  }
}

TEST(PlayedTime, theHighestOpenStepCounts) {
  const std::vector<int32_t> minutes{10, 20, 30};
  struct Case {
    std::vector<bool> taken;
    int32_t seconds, step;
  } cases[] = {
      {{false, false, false}, 599,  0},
      {{false, false, false}, 600,  1},
      {{false, false, false}, 1500, 2},
      {{false, true, false},  1500, 1},
      {{true, true, true},    9999, 0},
      {{},                    9999, 0}, // the server hasn't said which are taken
  };
  for (auto& c : cases) EXPECT_EQ(ReachedStep(minutes, c.taken, c.seconds), c.step) << c.seconds;
}

TEST(PremiumBox, isFreeAfterSomeHoursOrOnANewDay) {
  CollectEventData event;
  event.openItemCooltime2 = 4;
  event.openItemMaxcount = 3;
  const DateTime opened(2026, 5, 5, 10);
  struct Case {
    DateTime now;
    int32_t count;
    bool isFree;
  } cases[] = {
      {{2026, 5, 5, 13, 59}, 1, false},
      {{2026, 5, 5, 14},     1, true },
      {{2026, 5, 5, 14},     3, false}, // enough for today
      {{2026, 5, 6, 0},      3, true },
      {{2026, 6, 5, 9},      3, false}, // only the day of the month counts
  };
  for (auto& c : cases) {
    CollectEventInfo info;
    info.premiumBoxLastOpenTime = TimeExtension::DateTimeToUnixTimeMs(opened);
    info.premiumBoxOpenCount = c.count;
    EXPECT_EQ(IsPremiumBoxFree(info, event, c.now), c.isFree) << c.now.ToString();
  }
  EXPECT_TRUE(IsPremiumBoxFree({}, event, opened)) << "never opened";
}
