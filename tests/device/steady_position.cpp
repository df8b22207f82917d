#include "device/native/steady_position.h"

#include "tests/support/test.h"

// An output that mixes blocks of 21 ms, not quite in time, and whose clock is a little slow.
TEST(SteadyPosition, movesWithTheClock) {
  using namespace std::literals;
  constexpr double block = 0.021, pace = 0.9999;
  SteadyPosition position;
  SteadyPosition::Moment start{};
  position.Begin(5, start);
  double last = 5, worst = 0, farthest = 0;
  for (int ms = 1; ms < 300'000; ms++) {
    double now = ms / 1000., late = 0.004 * std::sin(ms * 0.37);
    double told = 5 + std::floor((now + late) * pace / block) * block;
    double shown = position.Next(told, 0, start + ms * 1ms);
    worst = std::max(worst, std::abs(shown - last - 0.001));
    farthest = std::max(farthest, std::abs(shown - (5 + now * pace)));
    last = shown;
  }
  EXPECT_LT(worst, 0.0002);
  EXPECT_LT(farthest, block);
}

TEST(SteadyPosition, waitsForAnOutputThatStands) {
  using namespace std::literals;
  SteadyPosition position;
  SteadyPosition::Moment start{};
  position.Begin(0, start);
  position.Next(0.02, 0, start + 20ms);
  double shown = 0;
  for (int ms = 21; ms < 1000; ms++) {
    double next = position.Next(0.02, 0, start + ms * 1ms);
    EXPECT_GE(next, shown);  // never back
    shown = next;
  }
  EXPECT_LT(shown, 0.13);
  EXPECT_EQ(position.Next(2, 0, start + 1001ms), 2);  // it has caught up at once
}

TEST(SteadyPosition, beginsAgainWithItsLoop) {
  using namespace std::literals;
  SteadyPosition position;
  SteadyPosition::Moment start{};
  position.Begin(0, start);
  for (int ms = 10; ms <= 4000; ms += 10) {
    double told = std::fmod(ms / 1000., 1.5), shown = position.Next(told, 1.5, start + ms * 1ms);
    EXPECT_NEAR(std::remainder(shown - told, 1.5), 0, 0.001);
  }
}
