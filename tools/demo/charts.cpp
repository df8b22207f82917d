#include "tools/demo/charts.h"

#include <fstream>

namespace demo {

namespace {

constexpr int songChannel = 31, songObject = 1;

struct Point {
  int tick, lane;
};
enum class Hand { First = 0, Second = 10 };

class Writer {
 public:
  Writer(const Score& score, int type) {
    plan_.type = type;
    plan_.ticksPerBeat = Score::ticksPerBeat;
    plan_.tickLength = int(score.tickOf(score.seconds));  // the song rings out
    plan_.tempos = {
        {0, score.beatsPerBar, double(score.beatsPerMinute)}
    };
    if (score.turn < score.end)
      plan_.tempos.push_back({score.turn, score.beatsPerBar, double(score.beatsPerMinuteAfter)});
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

  // One point is a tap; with more of them the finger goes from one to the next.
  void add(std::span<const Point> points, Hand hand = Hand::First) {
    constexpr int start = 11, later = 12;
    for (size_t i = 0; i < points.size(); i++) {
      int property = points.size() == 1 ? 0 : int(hand) + (i ? later : start);
      plan_.events.push_back({points[i].tick, 0, points[i].lane, 0, property, 0});
    }
  }
  void add(std::initializer_list<Point> points) { add(std::span(points.begin(), points.size())); }

  ChartPlan finish() {
    std::ranges::stable_sort(plan_.events, {}, &ChartFile::Event::tick);
    return std::move(plan_);
  }

 private:
  ChartPlan plan_;
};

// A note of the melody that the chart may ask for.
struct Candidate {
  const Score::Note* note;
  double second;
  std::pair<int, int> phrase;  // four bars of a section
};

class Charter {
 public:
  Charter(const Score& score, const LevelRules& rules) : score_(score), rules_(rules) {}

  ChartPlan chart() {
    Writer writer(score_, rules_.type);
    auto notes = thin(melody());
    auto pitches = pitchesOf(notes);
    for (size_t i = 0; i < notes.size(); i++) {
      double next = i + 1 < notes.size() ? notes[i + 1].second : score_.seconds;
      auto points = pointsOf(notes[i], pitches[notes[i].phrase], next);
      writer.add(points);
      if (!rules_.isTwoHanded || !notes[i].note->isAccented) continue;
      for (auto& point : points) point.lane += point.lane < 6 ? 6 : -6;
      writer.add(points, Hand::Second);
    }
    return writer.finish();
  }

 private:
  const Score& score_;
  const LevelRules& rules_;

  // What the played voice sings; of several notes at once the highest.
  std::vector<Candidate> melody() const {
    std::map<int, Candidate> found;
    for (auto& section : score_.sections) {
      auto voice = std::ranges::find(score_.voices, section.played, &Score::Voice::name);
      if (voice == score_.voices.end()) continue;  // a loop
      for (auto& note : voice->notes) {
        double second = score_.secondOf(note.tick);
        bool isHeard = second >= quietSeconds && second <= score_.seconds - quietSeconds;
        if (note.tick < section.tick || note.tick >= section.end || !isHeard) continue;
        auto& place = found[note.tick];
        if (!place.note || place.note->parts[0].pitch < note.parts[0].pitch)
          place = {
              &note, second, {section.tick, (note.tick - section.tick) / (4 * score_.bar)}
          };
      }
    }
    std::vector<Candidate> all;
    for (auto& [tick, note] : found) all.push_back(note);
    return all;
  }

  // Strong beats go before weak ones that are too close to them.
  std::vector<Candidate> thin(std::vector<Candidate> all) const {
    std::ranges::stable_sort(all, std::greater(),
                             [&](auto& it) { return score_.strengthOf(it.note->tick) + it.note->isAccented; });
    std::vector<Candidate> kept;
    for (auto& each : all) {
      auto isClose = [&](auto& other) { return std::abs(other.second - each.second) < rules_.leastGap - 0.001; };
      if (std::ranges::none_of(kept, isClose)) kept.push_back(each);
    }
    std::ranges::sort(kept, {}, &Candidate::second);
    return kept;
  }

  using Pitches = std::set<int>;
  std::map<std::pair<int, int>, Pitches> pitchesOf(const std::vector<Candidate>& notes) const {
    std::map<std::pair<int, int>, Pitches> all;
    for (auto& [note, second, phrase] : notes)
      for (auto& part : std::span(note->parts).first(rules_.slides ? note->parts.size() : 1))
        all[phrase].insert(part.pitch);
    return all;
  }

  int laneOf(int pitch, const Pitches& pitches) const {  // higher notes lie further to the right
    double last = double(pitches.size()) - 1, place = double(std::distance(pitches.begin(), pitches.find(pitch)));
    double part = 0.5 + (place - last / 2) / std::max(4., last);
    return int(part * (rules_.lanes - 1) + 0.5) * rules_.stride;
  }

  std::vector<Point> pointsOf(const Candidate& it, const Pitches& pitches, double next) const {
    constexpr double longest = 0.9, leastHeld = 0.4, leastSlide = 0.1;  // seconds
    auto& parts = it.note->parts;
    std::vector<Point> points = {
        {it.note->tick, laneOf(parts[0].pitch, pitches)}
    };
    double end = score_.secondOf(it.note->end());
    if (end - it.second < longest) return points;
    end = std::min({end, score_.seconds - quietSeconds, next - rules_.leastLift()});
    if (end - it.second < leastHeld) return points;

    int tick = it.note->tick;
    for (size_t i = 1; i < parts.size() && rules_.slides; i++) {
      tick += parts[i - 1].ticks;
      if (score_.secondOf(tick) < end - leastSlide) points.push_back({tick, laneOf(parts[i].pitch, pitches)});
    }
    points.push_back({int(std::lround(score_.tickOf(end))), points.back().lane});
    return points;
  }
};

constexpr int beat = Score::ticksPerBeat, measure = 4 * beat;

}  // namespace

ChartPlan chartOf(const Score& score, Level level) { return Charter(score, levels[int(level)]).chart(); }

int playNotes(const ChartPlan& plan) {
  return int(std::ranges::count_if(plan.events, [](auto& event) { return event.channel != songChannel; }));
}

std::string chart(World& world, const std::string& name, ChartPlan plan, const std::string& song) {
  plan.objects[0].data = song;
  auto file = WriteChart(plan);
  world.charts[name + ".seq"] = file;
  return world.file(name + ".seq",
                    {fmt::format("chart {:08x}", ChartFile::ChecksumOf(file)),
                     [file](const std::filesystem::path& path) { std::ofstream(path, std::ios::binary) << file; }});
}

ChartPlan syncChart() {
  constexpr int middle = 6;
  Writer writer(*scoreOf("timing"), 107);
  for (int i = 0; i < 8; i++)
    writer.add({
        {2 * measure + 2 * i * beat, middle}
    });
  return writer.finish();
}

// Its parts fit the instructions, whose measures stand in Data/KeyVaultData.json, counted from 1.
ChartPlan lessonChart() {
  Writer writer(*scoreOf("lesson"), 104);
  for (int i = 0; i < 4; i++)
    writer.add({
        {3 * measure + 2 * i * beat, 4 * i}
    });
  writer.add({
      {7 * measure, 4},
      {8 * measure, 4}
  });
  writer.add({
      {11 * measure,            4},
      {11 * measure + 2 * beat, 8},
      {12 * measure,            4}
  });
  for (int i = 0; i < 8; i++)
    writer.add({
        {15 * measure + i * beat, 4 * (i % 4)}
    });
  return writer.finish();
}

}  // namespace demo
