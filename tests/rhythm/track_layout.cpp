/*
 * Checks where the lines of a track lie and how far a note is from its top. A TrackLayout is
 * filled field by field, and Reset then works out the lines, so a changed field counts only after
 * another Reset. TicksBelowTop is tested with three tempos, whose ticks it converts into those of
 * the present one.
 */
#include "rhythm/rules/track_layout.h"

#include "rhythm/rules/note_distance.h"
#include "tests/support/test.h"

namespace {

TrackLayout TrackOf(int32_t lines, bool isDivide = false, float top = 100) {  // down to -100
  TrackLayout track;
  track.Top = top;
  track.Bottom = -100;
  track.Degree = 45;
  track.Count = lines;
  track.IsDivide = isDivide;
  track.Reset();
  return track;
}

}  // namespace

TEST(TrackLayout, linesAndLanes) {
  struct Case {
    // At 45 degrees a track 100 high is 100 wide to either side, so four lines stand in the middle
    // of strips of 50. Five lines have gaps of 50 outside and 33.333 inside, or with IsDivide four
    // equal ones of 41.667.
    int32_t count;
    bool isDivide;
    std::vector<double> lines;
  } cases[] = {
      {4, false, {-75, -25, 25, 75}                   },
      {5, false, {-83.333, -33.333, 0, 33.333, 83.333}},
      {5, true,  {-83.333, -41.667, 0, 41.667, 83.333}},
      {1, false, {0}                                  },
  };
  for (auto& c : cases) {
    TrackLayout track = TrackOf(c.count, c.isDivide, 0);
    ASSERT_EQ(track.BottomPos.size(), c.lines.size());
    for (size_t i = 0; i < c.lines.size(); ++i) {
      EXPECT_NEAR(track.BottomPos[i].x, c.lines[i], 0.001) << c.count << " lines, number " << i;
      EXPECT_EQ(track.BottomPos[i].y, -100);
    }
    // Centres lie between neighbouring lines, so a single line has none.
    ASSERT_EQ(track.BottomCenPos.size(), c.lines.size() - 1);
    for (size_t i = 0; i + 1 < c.lines.size(); ++i)
      EXPECT_NEAR(track.BottomCenPos[i].x, (c.lines[i] + c.lines[i + 1]) / 2, 0.001);
  }
}

TEST(TrackLayout, whatMakesNoTrackLeavesNoLines) {
  auto isEnabled = [](auto spoil) {
    TrackLayout track = TrackOf(4);
    spoil(track);
    track.Reset();
    return track.IsEnabled();
  };
  EXPECT_TRUE(isEnabled([](auto&) {}));
  EXPECT_FALSE(isEnabled([](auto& t) { t.Degree = 90; }));
  EXPECT_FALSE(isEnabled([](auto& t) { t.Degree = 0; }));
  EXPECT_FALSE(isEnabled([](auto& t) { t.Bottom = 0; }));
  EXPECT_FALSE(isEnabled([](auto& t) { t.Count = 0; }));
}

TEST(TrackLayout, placesOnTheWay) {
  TrackLayout track = TrackOf(4);
  track.Acceleration = 2;
  EXPECT_EQ(track.ToAcceleration(0.5), 0.25);
  // A negative number has no real power with a fractional exponent, hence the limit at 0.
  track.Acceleration = 2.5f;
  EXPECT_EQ(track.ToAcceleration(-0.1), 0);  // a note that isn't there yet waits at the top
  EXPECT_LT(length(track.SampleTopToBottom(0, 0.5) - Vec2{-75, 0}), 1e-4);
  EXPECT_LT(length(track.SampleBottomToTop(0, 0.5) - Vec2{-75, 0}), 1e-4);
  EXPECT_LT(length(track.SampleTopToBottomCen(2, 1.5) - Vec2{150, -200}), 1e-4);  // goes on below the bottom line
  EXPECT_LT(length(track.SampleBottomCenToTop(2, 0) - Vec2{100, -100}), 1e-4);
}

TEST(NoteDistance, tempos) {
  // 120 beats per minute to tick 1000, 60 to tick 2000, then 240. The second one is the present one.
  TempoInfo quick{0, 1000, 120, 500}, slow{1, 2000, 60, 1000}, quickest{2, 3000, 240, 2000};
  // Measures from tick 4000. In the second case below, 400 ticks shrink to 100, and 4000 - 2100 is
  // 1900; in the third, 4000 - 950 is 3050.
  auto below = [&](int32_t tick, const TempoInfo& own, const TempoInfo* before) {
    Note note;
    note.Tick = tick;
    note.tempoId = own.TempoId;
    return TicksBelowTop(note, 4000, {slow.BeatPerMinute, own.BeatPerMinute, own, before});
  };
  EXPECT_EQ(below(1500, slow, &quick), 2500);
  EXPECT_EQ(below(2400, quickest, &slow), 1900);  // 400 ticks take as long as 100 of the present tempo
  EXPECT_EQ(below(900, quick, nullptr), 3050);    // its last 100 ticks took as long as 50

  Headless game;
  // This note lies 100 ticks before its own tempo begins, which is reported as an error and not
  // thrown.
  below(1900, quickest, &slow);
  ASSERT_EQ(game.errors().size(), 1u);
  EXPECT_NE(game.errors()[0].find("CANNOT - THIS : -100 = 1900 - 2000"), std::string::npos) << game.errors()[0];
}
