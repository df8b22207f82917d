/*
 * Tries the chart reader on good, spoiled and damaged files. The tests start from one plan,
 * threeTempos, which WriteChart turns into bytes and ReadChart takes or refuses. Some faults go
 * into the plan before it is written, others into the finished bytes. Where bytes are overwritten
 * at will, put also renews the checksum, so that the reader gets as far as the contents, and
 * useAll then walks through whatever was accepted.
 */
#include <random>

#include "rhythm/seq/chart_reader.h"
#include "tests/rhythm/seq/charts.h"

namespace {

// Reads everything that the library could hand out, so that the sanitizers see each pointer.
double useAll(const Chart& chart) {
  // The sum uses each value that is read, and a single NaN or infinity in it would make the check
  // at the end fail.
  double sum = 0;
  for (auto& tempo : chart.tempos) sum += tempo.sec + tempo.measureCount;
  for (auto& object : chart.objects)
    for (int32_t i = 0; i < object.dataLen; i++) sum += static_cast<const char*>(object.data)[i];
  for (auto& channel : chart.channels)
    for (int32_t i = 0; i < channel.eventCount; i++) {
      // An event is reached through its channel's list here and must name that same channel and
      // its own place in the list.
      EXPECT_EQ(channel.events[i]->channelId, channel.channelId);
      EXPECT_EQ(channel.events[i]->indexInChannel, i);
    }
  // Measures share out the events in order and without gaps: with 2, 0 and 3 events they start at
  // 0, 2 and 2. The total must then be the number of events, so that none lies outside a measure.
  int32_t events = 0;
  for (auto& measure : chart.measures) {
    EXPECT_EQ(measure.eventStartId, events);
    events += measure.eventCount;
  }
  EXPECT_EQ(size_t(events), chart.events.size());
  EXPECT_TRUE(std::isfinite(sum + chart.SecOf(chart.info.tickLength)));
  return sum;
}

template <class T>
void put(std::string& file, size_t place, T value) {
  // Nothing checks the range here: place + sizeof(T) must not go beyond the end of the file.
  std::memcpy(file.data() + place, &value, sizeof(value));
  // Computed after the value is in. If the value fell on the checksum field itself, the right
  // checksum replaces it.
  uint32_t checksum = ChartFile::ChecksumOf(file);
  std::memcpy(file.data() + offsetof(ChartFile::Header, checksum), &checksum, sizeof(checksum));
}

}  // namespace

TEST(ChartReader, refusesWhatIsWrong) {
  struct Case {
    const char* what;
    void (*spoil)(ChartPlan&);
  } cases[] = {
      {"no ticks per beat",          [](auto& c) { c.ticksPerBeat = 0; }               },
      {"too many ticks per beat",    [](auto& c) { c.ticksPerBeat = 9601; }            },
      {"no length",                  [](auto& c) { c.tickLength = 0; }                 },
      {"longer than an hour",        [](auto& c) { c.tickLength = 100 * 4 * 3601; }    },
      {"no tempo",                   [](auto& c) { c.tempos.clear(); }                 },
      {"late first tempo",           [](auto& c) { c.tempos[0].tick = 1; }             },
      {"tempos out of order",        [](auto& c) { c.tempos[2].tick = 200; }           },
      {"tempo behind the end",       [](auto& c) { c.tempos[2].tick = 1000; }          },
      {"no speed",                   [](auto& c) { c.tempos[1].beatsPerMinute = 0; }   },
      {"speed that is no number",    [](auto& c) { c.tempos[1].beatsPerMinute = NAN; } },
      {"too fast",                   [](auto& c) { c.tempos[1].beatsPerMinute = 1001; }},
      {"no beat in a measure",       [](auto& c) { c.tempos[1].beatsPerMeasure = 0; }  },
      {"too many beats",             [](auto& c) { c.tempos[1].beatsPerMeasure = 65; } },
      {"channel twice",              [](auto& c) { c.channels[1].id = 0; }             },
      {"object twice",               [](auto& c) { c.objects.push_back({1, 0, ""}); }  },
      {"negative object id",         [](auto& c) { c.objects.push_back({-1, 0, ""}); } },
      {"event of an unknown lane",   [](auto& c) { c.events[1].channel = 3; }          },
      {"event of an unknown object", [](auto& c) { c.events[1].object = 2; }           },
      {"events out of order",        [](auto& c) { c.events[1].tick = 201; }           },
      {"negative tick",              [](auto& c) { c.events[0].tick = -1; }            },
      {"event behind the end",       [](auto& c) { c.events[3].tick = 1000; }          },
      {"event that ends too late",   [](auto& c) { c.events[3].duration = 401; }       },
      {"endless event",              [](auto& c) { c.events[3].duration = INT32_MAX; } },
      {"negative duration",          [](auto& c) { c.events[3].duration = -1; }        },
      {"too many measures",
       [](auto& c) {
         c.ticksPerBeat = 1;
         c.tickLength = 7'000'000;
         c.tempos = {
             {0, 64, 1000}};
         c.events.clear();
       }                                                                                       },
  };
  // The plan must be good before it is spoiled, or the refusals below would prove nothing.
  EXPECT_TRUE(ReadChart(WriteChart(threeTempos)));
  for (auto& c : cases) {
    // A fresh copy for each case, so that faults do not add up.
    auto plan = threeTempos;
    c.spoil(plan);
    EXPECT_FALSE(ReadChart(WriteChart(plan))) << c.what;
  }
}

TEST(ChartReader, damagedFiles) {
  const auto whole = WriteChart(threeTempos);
  // Begins with the empty file and ends one byte short of the whole.
  for (size_t size = 0; size < whole.size(); size++) EXPECT_FALSE(ReadChart(whole.substr(0, size))) << size;
  EXPECT_FALSE(ReadChart(whole + "!"));
  auto flipped = whole;
  // The length stays right; only one bit of the last byte differs.
  flipped.back() ^= 1;
  EXPECT_FALSE(ReadChart(flipped));
}

// The checksum finds damage, not intent: a file with a right one may still hold anything.
TEST(ChartReader, anyNumberInAnyPlace) {
  const auto whole = WriteChart(threeTempos);
  int32_t accepted = 0;
  auto read = [&](const std::string& file) {
    auto chart = ReadChart(file);
    // Refusing is a fine answer. What is accepted must stand being read to the end.
    if (chart) useAll(*chart), accepted++;
  };
  for (size_t place = 0; place + 4 <= whole.size(); place += 4)
    for (int32_t value : {-1, 0, 1, 1 << 30, INT32_MAX, INT32_MIN}) {
      auto file = whole;
      put(file, place, value);
      read(file);
    }
  // The fixed seed gives the same numbers in each run, so a failure can be repeated.
  std::mt19937 random(5);
  for (int i = 0; i < 100'000; i++) {
    auto file = whole;
    // One, two or three single bytes in turn, which changes larger numbers only in part.
    for (int changes = 1 + i % 3; changes > 0; changes--) put(file, random() % file.size(), uint8_t(random()));
    read(file);
  }
  // Without a lower bound the test would also pass if useAll hardly ever ran.
  EXPECT_GT(accepted, 1000);  // ids, properties and the like may be anything
}
