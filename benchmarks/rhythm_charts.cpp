/*
 * Opens a chart of 200,000 events from memory and then asks a sequencer, set to the middle of it,
 * for the events in view. Events are spaced evenly, so ticks and indices convert into each other
 * by a factor of 30.
 */
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "rhythm/seq/chart_writer.h"
#include "rhythm/seq/seq_sequencer.h"

namespace {

void OpenAndLook() {
  constexpr int32_t count = 200'000, ticksApart = 30;
  ChartPlan plan{.type = 113, .tickLength = count * ticksApart, .channels = {}, .events = {}};
  for (int32_t lane = 0; lane < 13; lane++) plan.channels.push_back({lane, 0});
  for (int32_t i = 0; i < count; i++) plan.events.push_back({i * ticksApart, 0, i % 13, 0, 0, 0});
  auto file = WriteChart(plan);

  Headless game;
  seq_open(2, 2, 2);
  auto chart = std::make_shared<SeqContext>();
  double open = Measure([&] { chart->OpenFromMemory({reinterpret_cast<const uint8_t*>(file.data()), file.size()}); });

  SeqSequencer sequencer;
  // The middle is tick 3,000,000, where event 100,000 stands; that is the count / 2 given to
  // ViewEvent.
  sequencer.Open(chart, plan.tickLength / 2, 256);
  double look = Measure([&] {
    sequencer.Update();
    // 256 events at 30 ticks each are a window of 7,680 ticks.
    sequencer.ViewEvent(0, sequencer.Tick() + 256 * ticksApart, false, count / 2);
  });
  seq_close();
  fmt::print("a chart of {} events: opened in {:.1f} ms, 256 of them in view in {:.4f} ms a frame\n", count, 1e3 * open,
             1e3 * look);
}

Bench bench{"rhythm_charts", OpenAndLook};

}  // namespace
