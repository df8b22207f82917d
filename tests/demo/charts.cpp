#include "tools/demo/charts.h"

#include "rhythm/seq/chart_reader.h"
#include "tests/demo/scores.h"
#include "tests/support/test.h"
#include "tools/demo/chart_rules.h"

namespace {

using demo::Level;

// "2.00 lane 6" for each note, a point of a held one in its line.
std::string notesOf(const ChartPlan& plan) {
  auto chart = ReadChart(WriteChart(plan));
  std::string notes;
  for (auto& event : chart->events) {
    if (event.channelId > 12) continue;
    bool isLater = event.property == 12 || event.property == 22;
    notes += fmt::format("{}{:.2f}:{}", isLater ? ">" : " ", event.sec, event.channelId);
  }
  return notes;
}

ChartPlan regular(int type, int notes, float apart, std::span<const int> lanes) {
  ChartPlan plan;
  plan.type = type;
  for (int lane = 0; lane < 13; lane++) plan.channels.push_back({lane, 0});
  auto tickOf = [](float second) { return int32_t(std::lround(second * 2 * 960)); };
  for (int i = 0; i < notes; i++)
    plan.events.push_back({tickOf(3 + float(i) * apart), 0, lanes[size_t(i) % lanes.size()], 0, 0, 0});
  plan.tickLength = tickOf(6 + float(notes - 1) * apart);
  return plan;
}

}  // namespace

// At 120 beats a minute a bar takes 2 s. The third bar begins the notes, since there are none in the first 3 s.
TEST(DemoCharts, followTheMelody) {
  const std::string bars = "16r | 16r | 4c5 2d5 2e5 4g5!>4e5 | 8r 1c5 1d5 2e5 4c5";
  auto score = scoreWith(bars + " | 16r | 16r");
  struct Case {
    Level level;
    const char* notes;
  } cases[] = {
      {Level::Easy,   " 4.00:4 5.00:8>6.00:8 7.00:4"                                                         },
      {Level::Normal, " 4.00:2 4.50:4 5.00:10>5.50:8>6.00:8 7.00:2 7.50:2"                                   },
      {Level::Hard,   " 4.00:2 4.50:5 4.75:8 5.00:11 5.00:5>5.50:8>5.50:2>6.00:8>6.00:2 7.00:2 7.25:8 7.50:2"},
      {Level::Battle, " 4.00:2 4.50:4 5.00:10>5.50:8>6.00:8 7.00:2 7.50:2"                                   },
  };
  for (auto& c : cases) EXPECT_EQ(notesOf(demo::chartOf(score, c.level)), c.notes) << int(c.level);
}

TEST(DemoCharts, theOnesThatShipWithTheGame) {
  EXPECT_EQ(notesOf(demo::syncChart()), " 4.80:6 6.00:6 7.20:6 8.40:6 9.60:6 10.80:6 12.00:6 13.20:6");
  EXPECT_EQ(notesOf(demo::lessonChart()),
            " 6.00:0 7.00:4 8.00:8 9.00:12 14.00:4>16.00:4 22.00:4>23.00:8>24.00:4"
            " 30.00:0 30.50:4 31.00:8 31.50:12 32.00:0 32.50:4 33.00:8 33.50:12");
}

TEST(DemoCharts, faultsAreFound) {
  constexpr int all[] = {0, 3, 12}, odd[] = {0, 3}, four[] = {0, 4};
  auto last = [](ChartPlan plan, float later) {
    plan.events.back().tick += int32_t(later * 2 * 960);
    return plan;
  };
  struct Case {
    ChartPlan plan;
    Level level;
    std::string fault;
  } cases[] = {
      {regular(113, 120, 0.25f, all), Level::Hard, ""},
      {regular(113, 119, 0.25f, all), Level::Hard, "hard: 119 notes"},
      {regular(113, 351, 0.25f, all), Level::Hard, "hard: 351 notes"},
      {regular(113, 130, 0.2f, all), Level::Hard, "hard: notes too close at 3.20 s"},
      {regular(104, 9, 1, four), Level::Easy, ""},
      {regular(104, 2, 1, odd), Level::Easy, "easy: no lane 3"},
      {regular(104, 2, 4.5f, four), Level::Easy, "easy: nothing to play before 7.50 s"},
      {last(regular(104, 9, 1, four), 0.1f), Level::Easy, "easy: a note in the last seconds"},
      {last(regular(104, 1, 1, four), -0.1f), Level::Easy, "easy: a note in the first seconds"},
      {regular(107, 9, 1, four), Level::Easy, "easy: this is no such chart"},
  };
  for (auto& c : cases) {
    auto faults = demo::factsOf(WriteChart(c.plan), c.level).faults;
    EXPECT_EQ(faults.empty() ? "" : faults[0], c.fault);
  }
  std::string files[] = {WriteChart(regular(104, 50, 1, four)), WriteChart(regular(107, 49, 1, four)),
                         WriteChart(regular(113, 130, 1, four)), WriteChart(regular(107, 49, 1, four))};
  EXPECT_EQ(demo::faultsOf(files), std::vector<std::string>{"normal has fewer notes than an easier level"});
}
