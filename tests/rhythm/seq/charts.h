#pragma once
#include "rhythm/seq/chart_writer.h"
#include "rhythm/seq/seq_sequencer.h"
#include "tests/support/test.h"

// The chart library, open for one test.
struct OpenLibrary {
  OpenLibrary() { seq_open(2, 2, 2); }
  OpenLibrary(const OpenLibrary&) = delete;
  ~OpenLibrary() { seq_close(); }
};

inline Shared<SeqContext> openChart(const ChartPlan& plan) {
  auto file = WriteChart(plan);
  auto context = std::make_shared<SeqContext>();
  context->OpenFromMemory({reinterpret_cast<const uint8_t*>(file.data()), file.size()});
  return context;
}

inline Shared<SeqSequencer> openSequencer(const Shared<SeqContext>& context) {
  auto sequencer = std::make_shared<SeqSequencer>();
  sequencer->Open(context, 0, 256);
  return sequencer;
}

// Half a measure at 60 beats a minute, then 4 beats in 3/4 at 120, then 4 in 4/4 at 240: 2 s, 2 s and 1 s long.
inline const ChartPlan threeTempos{
    .type = 107,
    .ticksPerBeat = 100,
    .tickLength = 1000,
    .tempos = {{0, 4, 60}, {200, 3, 120}, {600, 4, 240}},
    .objects = {{1, 7, "song.ogg"}},
    .channels = {{31, 0}, {2, 5}, {0, 0}},
    .events = {{0, 0, 31, 1, 0, 0}, {150, 450, 2, 0, 11, 0}, {200, 0, 0, 0, 0, 0}, {600, 0, 2, 0, 12, 0}},
};
