/*
 * Checks two small rules by tables of cases: the offset that a row of calibration taps yields, if
 * any, and the measure that a place written as text stands for.
 */
#include "rhythm/rules/sync_offset.h"

#include "rhythm/rules/lesson.h"
#include "tests/support/test.h"

TEST(SyncOffset, whatEightTapsComeTo) {
  struct Case {
    const char* what;
    std::vector<float> taps;
    int invalid;  // so many of the first ones
    // In the second case the invalid tap and -0.02 drop out, and 0 to 0.05 average 0.025. Of the
    // two strays neither counts. Five valid taps are too few, even if they agree.
    std::optional<float> offset;
  } cases[] = {
      {"all equally late",        {0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f, 0.05f},           0, 0.05f       },
      {"one far off",             {0, -0.02f, 0, 0.01f, 0.02f, 0.03f, 0.04f, 0.05f},                  1, 0.025f      },
      {"two strays",              {-0.19f, 0.05f, 0.06f, 0.05f, 0.06f, 0.05f, 0.06f, 0.2f},           0, 0.055f      },
      {"evenly spread",           {-0.15f, -0.107f, -0.064f, -0.021f, 0.021f, 0.064f, 0.107f, 0.15f}, 0, std::nullopt},
      {"three that tell nothing", {0, 0, 0, 0, 0, 0, 0, 0},                                           3, std::nullopt},
  };
  for (auto& c : cases) {
    std::vector<TapTiming> taps;
    // The size before the push is the tap's index, so the first ones become invalid.
    for (float sec : c.taps) taps.push_back({sec, int(taps.size()) >= c.invalid});
    auto offset = SyncOffset(taps);
    EXPECT_EQ(offset.has_value(), c.offset.has_value()) << c.what;
    EXPECT_NEAR(offset.value_or(0), c.offset.value_or(0), 1e-6) << c.what;
  }
}

TEST(Lesson, placesInTheSong) {
  // The second number counts quarters of a measure from 1: 3-3 is 3 + 2 / 4.
  struct Case {
    const char* place;
    std::optional<float> measure;
  } cases[] = {
      {"3-1",  3.f         },
      {"3-3",  3.5f        },
      {"12-2", 12.25f      },
      {"3",    std::nullopt},
      {"3-",   std::nullopt},
      {"a-1",  std::nullopt},
      {"",     std::nullopt}
  };
  for (auto& c : cases) EXPECT_EQ(MeasureOf(c.place), c.measure) << c.place;
}
