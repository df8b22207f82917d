#include "app/mini_profiler.h"

#include "engine/engine.h"
#include "tests/support/test.h"

namespace {

// Three frames of two sections; the first one runs twice a frame.
struct Recorded {
  Headless game;
  MiniProfilerGroup group;

  Recorded() {
    std::vector<std::string> tags{"rules", "drawing", "unused"};
    std::vector<int32_t> capacities{2, 8, 8};
    MiniProfiler::ResetEnvironment();
    game.step(0.01);
    group.Open("play", tags, capacities, 0, DateTime(2024, 1, 5, 13, 7, 9));
    for (double seconds : {0.01, 0.03, 0.02}) {
      work(0, seconds);
      work(0, seconds);
      work(1, 0.06);
      group.Next();
    }
  }

  void work(int32_t section, double seconds) {
    group.Ready(section);
    game.step(seconds);
    group.Check(section);
  }
};

}  // namespace

TEST(MiniProfiler, texts) {
  Recorded run;
  EXPECT_EQ(run.group.ToString(),
            "GROUPTAG:play, DATE:2024-01-05 13:07:09\r\n"
            "PROFILER:0\r\nTAG:rules, COUNT:2\r\n"  // a full profiler keeps what it has
            "IDX:0, N:0, T:10, L:20, C:2\r\nIDX:1, N:1, T:90, L:60, C:2\r\n"
            "PROFILER:1\r\nTAG:drawing, COUNT:3\r\n"
            "IDX:0, N:0, T:30, L:60, C:1\r\nIDX:1, N:1, T:150, L:60, C:1\r\nIDX:2, N:2, T:250, L:60, C:1\r\n"
            "PROFILER:2\r\nTAG:unused, COUNT:0\r\nEND\r\n");
  EXPECT_EQ(run.group.ToCsv(run.group.BuildTimeline(), true),
            "\"play_2024-01-05 13:07:09\",NO.0,\"rules\",2,NO.1,\"drawing\",3\r\n"
            "0,10,20,2,30,60,1\r\n1,90,60,2,150,60,1\r\n");
  auto report = run.group.BuildLatencyReport(20);
  EXPECT_EQ(run.group.ToLatencyReportText(std::span(report).first(3)),
            "LATENCY_REPORT\r\n"
            "RANK:0, TAG:drawing, LATENCY:60, {P:1, I:0, N:0, T:30, L:60, C:1}\r\n"
            "RANK:1, TAG:rules, LATENCY:60, {P:0, I:1, N:1, T:90, L:60, C:2}\r\n"
            "RANK:2, TAG:drawing, LATENCY:60, {P:1, I:1, N:1, T:150, L:60, C:1}\r\n");
  EXPECT_EQ(report.size(), 4u);  // strictly above the line
}

TEST(MiniProfiler, whatCounts) {
  Headless game;
  MiniProfiler::ResetEnvironment();
  game.step(0.01);
  MiniProfiler profiler;
  profiler.Open("x", 8, 5);
  auto measure = [&](int32_t no, double seconds) {
    profiler.Ready(no);
    game.step(seconds);
    profiler.Check();
    profiler.Next();
  };
  measure(5, 0.01);
  measure(3, 0.01);
  measure(9, 0.004);  // too quick
  profiler.Check();   // without Ready
  profiler.Next();
  ASSERT_EQ(profiler.Count(), 2);
  EXPECT_EQ(profiler.Item(0).no, 5);
  EXPECT_EQ(profiler.Item(1).no, 6);

  MiniProfilerGroup group;
  std::vector<std::string> tags{"x"};
  std::vector<int32_t> capacities{8};
  group.Open("paused", tags, capacities, 0, {});
  group.Pause = true;
  group.Ready(0);
  group.Next();
  EXPECT_EQ(group.TimelineNo(), 0);
  EXPECT_FALSE(group.Item(0)->IsWriting());
}
