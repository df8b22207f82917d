/*
 * Composes the demo charts, passes them through the chart writer and reader, and checks the result
 * as the game would get it. Four tunes are crossed with four levels to test density, lanes and
 * timing; the two shipped charts are checked for what they must contain.
 */
#include "rhythm/seq/chart_reader.h"
#include "tests/support/test.h"
#include "tools/demo/charts.h"

namespace {

using demo::Level;

std::vector<SEQEvent> playNotesOf(const Chart& chart) {
  // Channels below 13 are the lanes. The song's own event sits on channel 31 and must not count as
  // a note.
  std::vector<SEQEvent> notes;
  for (auto& event : chart.events)
    if (event.channelId < 13) notes.push_back(event);
  return notes;
}

}  // namespace

TEST(DemoCharts, followTheirSong) {
  demo::Tune steady{.number = 3, .beatsPerMinute = 110}, slow{.number = 8, .beatsPerMinute = 98},
      quick{.number = 16, .beatsPerMinute = 188}, turning{.number = 9, .beatsPerMinute = 146, .turn = 64};
  // The stride is the distance between usable lanes: 4 leaves 0, 4, 8 and 12. The least gap is in
  // seconds.
  struct Case {
    Level level;
    int32_t type, stride;
    float leastGap;
  } cases[] = {
      {Level::Easy,   104, 4, 0.8f },
      {Level::Normal, 107, 2, 0.4f },
      {Level::Hard,   113, 1, 0.22f},
      {Level::Battle, 107, 2, 0.3f }
  };
  for (auto& tune : {steady, slow, quick, turning})
    for (auto& c : cases) {
      auto plan = demo::composeChart(tune, c.level);
      auto chart = ReadChart(WriteChart(plan));
      ASSERT_TRUE(chart);
      EXPECT_EQ(chart->info.type, c.type);
      EXPECT_EQ(chart->info.tempoCount, tune.turn == 64 ? 2 : 1);
      EXPECT_EQ(chart->events[0].channelId, 31);
      EXPECT_EQ(chart->events[0].objectId, 1);

      auto notes = playNotesOf(*chart);
      EXPECT_GT(notes.size(), 30u);
      EXPECT_EQ(int(notes.size()), demo::playNotes(plan));
      EXPECT_GE(notes.front().sec, 3);
      EXPECT_LE(notes.back().sec, chart->info.secLength - 2);
      EXPECT_LE(chart->info.secLength, tune.seconds);
      float before = 0;  // the last touch; what is held needs none
      for (auto& note : notes) {
        EXPECT_EQ(note.channelId % c.stride, 0);
        // Doubled, so that half beats become whole numbers: beat 12.5 gives 25.
        double beat = demo::beatOf(tune, note.sec) * 2;
        EXPECT_NEAR(beat, std::round(beat), 1e-3);  // where the melody has a tone
        // The later points of a held note are skipped and don't move the last touch on. Properties
        // up to 11, and 21, ask for a new touch.
        if (note.property > 11 && note.property != 21) continue;
        // Notes of the same second are struck together and need no gap.
        if (note.sec != before) EXPECT_GE(note.sec - before, c.leastGap - 1e-3);
        before = note.sec;
      }
    }
}

TEST(DemoCharts, theOnesThatShipWithTheGame) {
  auto sync = ReadChart(WriteChart(demo::syncChart())), lesson = ReadChart(WriteChart(demo::lessonChart()));
  ASSERT_TRUE(sync && lesson);
  auto taps = playNotesOf(*sync);
  EXPECT_EQ(taps.size(), 8u);
  for (auto& tap : taps) EXPECT_EQ(tap.property, 0);
  EXPECT_GE(lesson->info.measureCount, 18);  // the last instruction goes there
}
