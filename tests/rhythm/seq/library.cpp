/*
 * Holds the chart library to its contract: the layout of its records, the conversion between ticks
 * and seconds, the running cursor and the answer to each failure. Most tests read threeTempos,
 * whose three parts run at 100, 200 and 400 ticks a second; the expected numbers follow from that.
 * OpenLibrary is declared before charts and sequencers, so it is destroyed after them and they are
 * released while the library is open.
 */
#include <fstream>

#include "tests/rhythm/seq/charts.h"
#include "tests/support/folder.h"

// The byte layout is fixed at compile time. Adding, moving or resizing a field in these records
// stops the build here instead of giving wrong values in a run.
static_assert(sizeof(SEQInfo) == 80 && offsetof(SEQInfo, secLength) == 8 && offsetof(SEQInfo, tickPerBeat) == 16 &&
              offsetof(SEQInfo, beatPerTick) == 24 && offsetof(SEQInfo, tempoCount) == 32 &&
              offsetof(SEQInfo, type) == 56 && offsetof(SEQInfo, pathLen) == 64 && offsetof(SEQInfo, path) == 72);
static_assert(sizeof(SEQTempo) == 128 && offsetof(SEQTempo, sec) == 8 && offsetof(SEQTempo, beatPerMinute) == 16 &&
              offsetof(SEQTempo, measurePerBeat) == 32 && offsetof(SEQTempo, tickPerMeasure) == 48 &&
              offsetof(SEQTempo, beatPerSec) == 56 && offsetof(SEQTempo, secPerMeasure) == 96 &&
              offsetof(SEQTempo, measureStart) == 104 && offsetof(SEQTempo, tempoId) == 112 &&
              offsetof(SEQTempo, calculatedStartTick) == 120);
static_assert(sizeof(SEQObject) == 32 && offsetof(SEQObject, data) == 8 && offsetof(SEQObject, objectId) == 20);
static_assert(sizeof(SEQChannel) == 32 && offsetof(SEQChannel, channelId) == 8 && offsetof(SEQChannel, events) == 16);
static_assert(sizeof(SEQEvent) == 48 && offsetof(SEQEvent, property) == 16 && offsetof(SEQEvent, eventId) == 24 &&
              offsetof(SEQEvent, sec) == 32 && offsetof(SEQEvent, secEnd) == 36 &&
              offsetof(SEQEvent, indexInChannel) == 40);
static_assert(sizeof(SEQMeasure) == 24 && offsetof(SEQMeasure, eventCount) == 16);

TEST(ChartLibrary, recordsOfAChart) {
  OpenLibrary library;
  auto chart = openChart(threeTempos);
  auto* info = chart->Info();
  EXPECT_EQ(info->type, 107);
  EXPECT_EQ(info->secLength, 5);
  EXPECT_EQ(info->measureCount, 4);  // a tempo begins a measure, so the first one is cut short
  // 1000 ticks at 100 a beat. The four measures are one cut short, two of the second tempo and one
  // of the third.
  EXPECT_EQ(info->beatCount, 10);
  EXPECT_EQ(info->tempoCount, 3);
  EXPECT_EQ(info->eventCount, 4);

  // From tick 200 to 600 there are 4 beats at 120 a minute, which take 2 s. A measure of 3 beats
  // has 300 ticks, so the second one has only 100 left and is counted all the same.
  auto* tempo = chart->GetTempo(1);
  EXPECT_EQ(tempo->tickEnd, 600);
  EXPECT_EQ(tempo->sec, 2);
  EXPECT_EQ(tempo->secEnd, 4);
  EXPECT_EQ(tempo->tickPerMeasure, 300);
  EXPECT_EQ(tempo->secPerMeasure, 1.5);
  EXPECT_EQ(tempo->measureStart, 1);
  EXPECT_EQ(tempo->measureCount, 2);

  auto* object = chart->GetObject(1);
  // dataLen covers the eight letters alone; a closing zero counted in it would make the strings
  // differ.
  EXPECT_EQ(std::string(static_cast<const char*>(object->data), size_t(object->dataLen)), "song.ogg");

  // Event ids run through all channels in order of ticks, while indexInChannel counts within one.
  // Channel 2 holds events 1 and 3, and both ways lead to the same record.
  auto* event = chart->GetEventFromChannel(2, 1);
  EXPECT_EQ(event, chart->GetEvent(3));
  EXPECT_EQ(event->indexInChannel, 1);
  EXPECT_EQ(event->sec, 4);
  // The event starts at tick 150 and lasts 450 ticks, so its end at tick 600 has to be converted
  // across the tempo change.
  EXPECT_EQ(chart->GetEvent(1)->secEnd, 4);
  EXPECT_EQ(chart->GetChannel(2)->property, 5);

  // An event on the border belongs to the measure that begins there, as the one at tick 200 does.
  // The empty measure at 500 names event 3, the next to come, as its first.
  struct Case {
    int32_t tick, first, count;
  } measures[] = {
      {0,   0, 2},
      {200, 2, 1},
      {500, 3, 0},
      {600, 3, 1}
  };
  for (int32_t i = 0; i < 4; i++) {
    auto* measure = chart->GetMeasure(i);
    EXPECT_EQ(measure->tick, measures[i].tick) << i;
    EXPECT_EQ(measure->eventStartId, measures[i].first) << i;
    EXPECT_EQ(measure->eventCount, measures[i].count) << i;
  }
}

TEST(ChartLibrary, ticksAndSeconds) {
  OpenLibrary library;
  auto chart = openChart(threeTempos);
  // Each tempo counts on from where the last one ended: tick 300 is 2 s plus 100 ticks at 200 a
  // second. Behind the end the last tempo goes on, so 400 ticks more are 1 s more.
  struct Case {
    int32_t tick;
    float sec;
  } cases[] = {
      {0,    0  },
      {150,  1.5},
      {200,  2  },
      {300,  2.5},
      {600,  4  },
      {1000, 5  },
      {1400, 6  }, // behind the end
  };
  for (auto& c : cases) {
    EXPECT_FLOAT_EQ(chart->TickToSec(c.tick), c.sec);
    EXPECT_EQ(chart->SecToTick(c.sec), c.tick);
  }
  EXPECT_EQ(chart->SecToTick(1.504f), 150);  // the nearest
  EXPECT_EQ(chart->SecToTick(1.506f), 151);
  // Times before the start and NaN answer -1, and a time too large for a tick is held at the
  // greatest integer.
  EXPECT_EQ(chart->SecToTick(-0.1f), -1);
  EXPECT_EQ(chart->SecToTick(NAN), -1);
  EXPECT_EQ(chart->SecToTick(1e30f), INT32_MAX);
}

TEST(ChartLibrary, theCursorFollowsTheClock) {
  Headless game;
  OpenLibrary library;
  auto sequencer = openSequencer(openChart(threeTempos));
  // Time passes first, and only Update takes it over. It answers 1 until the end is reached and 0
  // from there.
  auto after = [&](double seconds) {
    game.step(seconds);
    return sequencer->Update();
  };
  EXPECT_EQ(after(1), 1);  // still stopped
  EXPECT_EQ(sequencer->Tick(), 0);

  EXPECT_TRUE(sequencer->Play());
  EXPECT_EQ(after(1.256), 1);
  EXPECT_EQ(sequencer->Tick(), 125);
  // 1.256 s at 100 ticks a second are 125.6 ticks; Tick cuts the fraction off, TickReal keeps it.
  EXPECT_DOUBLE_EQ(sequencer->TickReal(), 125.6);
  EXPECT_EQ(sequencer->Ms(), 1256);
  game.step(0.1);
  EXPECT_EQ(sequencer->Ms(), 1256);  // until the next update

  EXPECT_TRUE(sequencer->Pause());
  // The 5 s of the pause are not made up for: after one more second of play the clock shows 1256 +
  // 1000 ms.
  after(5);
  EXPECT_EQ(sequencer->Ms(), 1256);
  EXPECT_TRUE(sequencer->Play());
  after(1);
  EXPECT_EQ(sequencer->Ms(), 2256);

  // A jump during play goes on from the new place: 0.25 s at 400 ticks a second lead from 600 to
  // 700.
  sequencer->SetTick(600);
  EXPECT_EQ(sequencer->Sec(), 4);
  after(0.25);
  EXPECT_EQ(sequencer->Tick(), 700);

  EXPECT_TRUE(sequencer->Stop());
  // Stopping keeps the position, so the next Play goes on from tick 700 and not from the start.
  EXPECT_EQ(sequencer->Tick(), 700);
  EXPECT_FALSE(sequencer->IsEnd());
  EXPECT_TRUE(sequencer->Play());
  EXPECT_EQ(after(0.74), 1);
  // 4.25 + 0.74 + 0.02 is 5.01 s, past the end at 5 s, so the cursor is held at tick 1000.
  EXPECT_EQ(after(0.02), 0);
  EXPECT_EQ(sequencer->Tick(), 1000);
  EXPECT_EQ(sequencer->NormalizedTime(), 1);
  EXPECT_TRUE(sequencer->Stop());
  EXPECT_TRUE(sequencer->IsEnd());
}

TEST(ChartLibrary, readingsOfOneMoment) {
  OpenLibrary library;
  auto sequencer = openSequencer(openChart(threeTempos));
  // The tempo began at tick 200, so 350 ticks of it have passed: one measure of 300 and 50 more,
  // which is half a beat. In seconds that is 2 + 350 / 200 = 3.75.
  sequencer->SetTick(550);  // the second measure of the second tempo
  EXPECT_EQ(sequencer->Sec(), 3.75);
  EXPECT_EQ(sequencer->TempoId(), 1);
  // GetTempo counts from the tempo under the cursor, GetTempoContext from the first one of the
  // chart.
  EXPECT_EQ(sequencer->GetTempo(0)->tempoId, 1);
  EXPECT_EQ(sequencer->GetTempoContext(0)->tempoId, 0);
  EXPECT_EQ(sequencer->TickInTempo(), 350);
  EXPECT_EQ(sequencer->TickInMeasure(), 50);
  EXPECT_EQ(sequencer->TickInBeat(), 50);
  EXPECT_EQ(sequencer->Beat(), 5.5);
  EXPECT_EQ(sequencer->BeatInTempo(), 3.5);
  EXPECT_EQ(sequencer->BeatInMeasure(), 0.5);
  EXPECT_EQ(sequencer->Beat01(), 0.5);
  // One measure of the first tempo and one of the second are over; half a beat of three is the
  // fraction.
  EXPECT_FLOAT_EQ(sequencer->Measure(), 2 + 0.5f / 3);
  EXPECT_FLOAT_EQ(sequencer->MeasureInTempo(), 1 + 0.5f / 3);
  EXPECT_FLOAT_EQ(sequencer->Measure01(), 0.5f / 3);
}

TEST(ChartLibrary, whatEachFailureAnswers) {
  Folder folder;
  auto pathOf = [&](const char* name) { return (folder.path / name).string(); };
  std::ofstream(pathOf("broken.seq")) << "SEQCHART";
  // Writing one byte after a jump of 16 MiB makes a file one byte larger than that, without
  // filling it.
  std::ofstream(pathOf("large.seq")).seekp(16 << 20) << "!";
  auto openFile = [](const std::string& path) {
    // The length passed on includes the closing zero.
    return seq_context_open_from_file(int32_t(path.size()) + 1, path.c_str());
  };
  auto openUri = [](const std::string& uri) { return seq_context_open_from_uri(int32_t(uri.size()) + 1, uri.c_str()); };
  auto chart = WriteChart(threeTempos);
  auto openMemory = [&] {
    return seq_context_open_advanced(SEQ_STREAM_TYPE_MEM, 0, 0, int32_t(chart.size()), 0, chart.data());
  };

  // A capacity of 0 is refused and leaves the library closed, which the next checks need. That is
  // why OpenLibrary comes only after them.
  EXPECT_EQ(seq_open(2, 0, 2), SEQ_ERROR_ARRAY_BAD_CAPACITY);
  EXPECT_FALSE(seq_is_opened());
  EXPECT_EQ(openMemory(), SEQ_ERROR_OPEN_NOT_OPENED);
  EXPECT_EQ(seq_sequencer_open(0, 0, 8), SEQ_ERROR_OPEN_NOT_OPENED);

  OpenLibrary library;
  EXPECT_EQ(seq_open(2, 2, 2), SEQ_ERROR_OPEN_ALREADY);
  // The calls run in the order of the list while it is built. The last one therefore leaves the
  // error that seq_error reports below, and none of them leaves a context open.
  struct Case {
    int32_t answer, expected;
  } cases[] = {
      {seq_context_open_from_stream(0), SEQ_ERROR_STREAM_BAD_ID},
      {openUri("https://example.org/a.seq"), SEQ_ERROR_STREAM_UNKNOWN_URI},
      {openUri("file://"), SEQ_ERROR_STREAM_BAD_PATH},
      {seq_context_open_from_file(0, nullptr), SEQ_ERROR_STREAM_BAD_PATH},
      {openFile(pathOf("absent.seq")), SEQ_ERROR_STREAM_CANNOT_OPEN},
      {openFile(folder.path), SEQ_ERROR_STREAM_CANNOT_OPEN},
      {openFile(pathOf("large.seq")), SEQ_ERROR_STREAM_SIZE_OVER},
      {openFile(pathOf("broken.seq")), SEQ_ERROR_DATA_BAD_FILE},
      {seq_context_open_advanced(SEQ_STREAM_TYPE_MEM, 0, 0, 8, 0, nullptr), SEQ_ERROR_STREAM_BAD_PTR},
      {seq_context_open_advanced(SEQ_STREAM_TYPE_MEM, 0, 0, 0, 0, "chart"), SEQ_ERROR_STREAM_BAD_SIZE},
      {seq_context_open_advanced(SEQ_STREAM_TYPE_AASSET, 0, 0, 0, 2, "a"), SEQ_ERROR_BACKEND_INVALID_TYPE},
      {seq_context_close(0), SEQ_ERROR_CONTEXT_BAD_ID},
      {seq_sequencer_open(0, 0, 8), SEQ_ERROR_CONTEXT_BAD_ID},
      {seq_sequencer_play(0), SEQ_ERROR_SEQUENCER_BAD_ID},
      {seq_sequencer_state(-1), SEQ_ERROR_SEQUENCER_BAD_ID},
      {seq_sequencer_update(7), SEQ_ERROR_SEQUENCER_BAD_ID},
  };
  for (size_t i = 0; i < std::size(cases); i++) EXPECT_EQ(cases[i].answer, cases[i].expected) << i;
  EXPECT_EQ(seq_error(), SEQ_ERROR_SEQUENCER_BAD_ID);
  seq_error_clear();
  EXPECT_EQ(seq_error(), SEQ_OK);

  // Ids are places in a table of two, handed out from 0, so the third opening finds it full.
  EXPECT_EQ(openMemory(), 0);
  EXPECT_EQ(openMemory(), 1);
  EXPECT_EQ(openMemory(), SEQ_ERROR_CONTEXT_FULL);
  // The refused sequencer takes no place: the next one still gets id 0.
  EXPECT_EQ(seq_sequencer_open(1, 0, 0), SEQ_ERROR_ARRAY_BAD_CAPACITY);
  EXPECT_EQ(seq_sequencer_open(1, 0, 8), 0);
  EXPECT_EQ(seq_sequencer_open(0, 0, 8), 1);
  EXPECT_EQ(seq_sequencer_open(0, 0, 8), SEQ_ERROR_SEQUENCER_FULL);

  // A new sequencer is stopped, so it can be neither stopped again nor paused before it plays.
  EXPECT_EQ(seq_sequencer_stop(0), SEQ_ERROR_SEQUENCER_STOP_ALREADY);
  EXPECT_EQ(seq_sequencer_pause(0), SEQ_ERROR_SEQUENCER_NOT_PLAYING);
  EXPECT_EQ(seq_sequencer_play(0), SEQ_OK);
  EXPECT_EQ(seq_sequencer_play(0), SEQ_ERROR_SEQUENCER_PLAY_ALREADY);
  EXPECT_EQ(seq_sequencer_pause(0), SEQ_OK);
  EXPECT_EQ(seq_sequencer_pause(0), SEQ_ERROR_SEQUENCER_PAUSE_ALREADY);

  // Sequencer 0 was opened on context 1 and closes with it; sequencer 1 belongs to context 0 and
  // stays. Readings of the closed one answer null, -1 or 0.
  EXPECT_EQ(seq_context_close(1), SEQ_OK);  // with its sequencer
  EXPECT_FALSE(seq_sequencer_is_opened(0));
  EXPECT_TRUE(seq_sequencer_is_opened(1));
  EXPECT_EQ(seq_sequencer_get_cur_tempo(0), nullptr);
  EXPECT_EQ(seq_sequencer_get_cur_tempo_id(0), -1);
  EXPECT_EQ(seq_sequencer_get_cur_sec(0), 0);
  // An opening that fails must give its place back, so the next good one gets the freed id 1.
  EXPECT_EQ(openFile(folder.path), SEQ_ERROR_STREAM_CANNOT_OPEN);
  EXPECT_EQ(openMemory(), 1);
}

TEST(ChartLibrary, nearnessOfAnEvent) {
  OpenLibrary library;
  auto sequencer = openSequencer(openChart(threeTempos));
  auto byTick = [&](int32_t event, int32_t tick) {
    // The last two numbers are the reach before and after the event. Event 2 lies at tick 200: 25
    // ticks early is a quarter of 100 and gives 0.75, 25 late is half of 50 and gives 0.5.
    return seq_sequencer_event_timing_by_tick(sequencer->SeqId, event, tick, 100, 50);
  };
  EXPECT_EQ(byTick(2, 200), 1);
  EXPECT_EQ(byTick(2, 175), 0.75);  // it is to come
  EXPECT_EQ(byTick(2, 225), 0.5);
  EXPECT_EQ(byTick(9, 200), -1);
  // The event lies at 2 s, so 1.5 s is half of the one second allowed before it. With no reach on
  // that side the answer is -1, as for an unknown event.
  EXPECT_EQ(seq_sequencer_event_timing_by_sec(sequencer->SeqId, 2, 1.5f, 1, 1), 0.5);
  EXPECT_EQ(seq_sequencer_event_timing_by_sec(sequencer->SeqId, 2, 1.5f, 0, 1), -1);
}
