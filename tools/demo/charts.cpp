#include "tools/demo/charts.h"

#include <fstream>

namespace demo {

namespace {

constexpr int ticksPerBeat = 960, beatsPerMeasure = 4, songChannel = 31, songObject = 1;
constexpr double quietBefore = 3, quietAfter = 3;  // seconds without a note

struct Difficulty {
  int type;           // of the chart
  int lanes, stride;  // lanes are numbered 0 to 12 whatever their count
  double leastGap;    // seconds between notes
  bool slides;        // held notes lead the finger to another lane
  bool isTwoHanded;
};
constexpr Difficulty difficulties[] = {
    {104, 4,  4, 0.8,  false, false},
    {107, 7,  2, 0.4,  true,  false},
    {113, 13, 1, 0.22, true,  true },
    {107, 7,  2, 0.3,  true,  false},
};

class Composer {
 public:
  Composer(const Tune& tune, int type) : tune_(tune) {
    plan_.type = type;
    plan_.ticksPerBeat = ticksPerBeat;
    plan_.tempos = {
        {0, beatsPerMeasure, tune.beatsPerMinute}
    };
    if (tune.turn < beatOf(tune, tune.seconds))
      plan_.tempos.push_back({tickOf(tune.turn), beatsPerMeasure, tune.beatsPerMinuteAfter});
    plan_.objects = {
        {songObject, 0, ""}
    };
    plan_.channels = {
        {songChannel, 0}
    };
    for (int lane = 0; lane < 13; lane++) plan_.channels.push_back({lane, 0});
    plan_.events = {
        {0, 0, songChannel, songObject, 0, 0}
    };
  }

  void tap(double beat, int lane) { plan_.events.push_back({tickOf(beat), 0, lane, 0, 0, 0}); }

  struct Point {
    double beat;
    int lane;
  };
  // The finger goes from point to point. Of two at the same time, one is of the second hand.
  void hold(std::initializer_list<Point> points, bool isSecondHand = false) {
    int property = isSecondHand ? 21 : 11;
    for (auto& point : points) plan_.events.push_back({tickOf(point.beat), 0, point.lane, 0, property++, 0});
  }

  ChartPlan finish() {  // with the last whole measure of the song
    int measures = int(beatOf(tune_, tune_.seconds) / beatsPerMeasure);
    plan_.tickLength = tickOf(measures * beatsPerMeasure);
    std::ranges::stable_sort(plan_.events, {}, &ChartFile::Event::tick);
    return std::move(plan_);
  }

 private:
  static int32_t tickOf(double beat) { return int32_t(std::lround(beat * ticksPerBeat)); }

  const Tune& tune_;
  ChartPlan plan_;
};

}  // namespace

ChartPlan composeChart(const Tune& tune, Level level) {
  auto& difficulty = difficulties[int(level)];
  Composer composer(tune, difficulty.type);
  auto laneOf = [&](double beat) {
    return pitchOf(tune, int(beat * 2)) * difficulty.lanes / pitches * difficulty.stride;
  };
  auto across = [](int lane) { return lane == 6 ? 0 : 12 - lane; };
  auto beside = [&](int lane) { return lane < 6 ? lane + difficulty.stride : lane - difficulty.stride; };

  int first = int(std::ceil(beatOf(tune, quietBefore) / beatsPerMeasure));
  int last = int(beatOf(tune, tune.seconds - quietAfter) / beatsPerMeasure) - 1;
  for (int measure = first; measure < last; measure++) {
    double start = measure * beatsPerMeasure;
    double beatSeconds = secondOf(tune, start + 1) - secondOf(tune, start);
    double step = 0.5;
    while (step * beatSeconds < difficulty.leastGap) step *= 2;

    int lane = laneOf(start), phrase = measure / 4;
    if (measure % 4 == 3) {  // the end of a phrase is held
      composer.hold({
          {start,     lane                                   },
          {start + 2, difficulty.slides ? beside(lane) : lane},
          {start + 3, lane                                   }
      });
      if (difficulty.isTwoHanded && phrase % 2)
        composer.hold(
            {
                {start,     across(lane)},
                {start + 3, across(lane)}
        },
            true);
      else if (difficulty.isTwoHanded)
        for (int beat = 1; beat < 3; beat++) composer.tap(start + beat, across(lane));
      continue;
    }
    for (double beat = start; beat < start + beatsPerMeasure; beat += step) composer.tap(beat, laneOf(beat));
    if (difficulty.isTwoHanded) composer.tap(start, across(lane));
  }
  return composer.finish();
}

int playNotes(const ChartPlan& plan) {
  return int(std::ranges::count_if(plan.events, [](auto& event) { return event.channel != songChannel; }));
}

std::string chart(World& world, const std::string& name, ChartPlan plan, const std::string& song) {
  plan.objects[0].data = song;
  auto file = WriteChart(plan);
  return world.file(name + ".seq",
                    {fmt::format("chart {:08x}", ChartFile::ChecksumOf(file)),
                     [file](const std::filesystem::path& path) { std::ofstream(path, std::ios::binary) << file; }});
}

const Tune syncTune{.number = 1, .beatsPerMinute = 100, .seconds = 18};
const Tune lessonTune{.number = 2, .beatsPerMinute = 120, .seconds = 42};

ChartPlan syncChart() {
  constexpr int middle = 6;
  Composer composer(syncTune, 107);
  for (int i = 0; i < 8; i++) composer.tap(8 + 2 * i, middle);
  return composer.finish();
}

// Its parts fit the instructions, whose measures stand in Data/KeyVaultData.json, counted from 1.
ChartPlan lessonChart() {
  Composer composer(lessonTune, 104);
  for (int i = 0; i < 4; i++) composer.tap(3 * 4 + 2 * i, 4 * i);
  composer.hold({
      {7 * 4,     4},
      {7 * 4 + 4, 4}
  });
  composer.hold({
      {11 * 4,     4},
      {11 * 4 + 2, 8},
      {11 * 4 + 4, 4}
  });
  for (int i = 0; i < 8; i++) composer.tap(15 * 4 + i, 4 * (i % 4));
  return composer.finish();
}

}  // namespace demo
