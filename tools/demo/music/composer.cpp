#include "tools/demo/files.h"
#include "tools/demo/music/score_plan.h"

namespace demo {

namespace {

constexpr double ringingOut = 2.5, songFade = 1.2;  // seconds

// The bars of a line, each with its line in the file, repeated to the section's end.
std::vector<Line> barsOf(const std::vector<Line>& lines, const SectionPlan& section) {
  std::vector<Line> bars;
  for (auto& line : lines) {
    auto text = trimmed(line.text);
    if (text.starts_with('|')) text.remove_prefix(1);
    if (text.ends_with('|')) text.remove_suffix(1);
    for (auto bar : split(text, '|')) {
      int times = 1;
      if (auto star = bar.rfind('*'); star != bar.npos) {
        times = numberIn(trimmed(bar.substr(star + 1)), "a repetition", 1, 64, line.number);
        bar = trimmed(bar.substr(0, star));
      }
      need(!bar.empty(), line.number, "there is an empty bar");
      bars.insert(bars.end(), size_t(times), {line.number, std::string(bar)});
    }
  }
  need(section.bars % int(bars.size()) == 0, lines[0].number,
       fmt::format("{} bars do not fill the {} bars of '{}' evenly", bars.size(), section.bars, section.name));
  for (size_t i = 0, own = bars.size(); bars.size() < size_t(section.bars); i++) bars.push_back(bars[i % own]);
  return bars;
}

class Composer {
 public:
  explicit Composer(const ScorePlan& plan) : plan_(plan) {
    score_.title = plan.title;
    score_.beatsPerMinute = plan.tempo;
    score_.step = Score::ticksPerBeat / plan.steps;
    score_.bar = (plan.barSteps ? plan.barSteps : plan.beats * plan.steps) * score_.step;
    score_.beatsPerBar = plan.beats;
    if (plan.turn) {
      score_.turn = plan.turn * score_.bar;
      score_.beatsPerMinuteAfter = plan.tempoAfter;
    }
    score_.isLoop = plan.isLoop;
    score_.loudness = plan.loudness;
    for (auto& [name, voice] : plan.voices) score_.voices.push_back(voice);
    score_.kit = plan.kit;
  }

  Score compose() {
    for (auto& name : plan_.order) addSection(known(name, plan_.sections, "section", 0));
    for (auto& voice : score_.voices) {
      std::ranges::stable_sort(voice.notes, {}, &Score::Note::tick);
      if (voice.rings) letRing(voice);
    }
    score_.fade = score_.isLoop ? 0 : songFade;
    score_.seconds = score_.secondOf(score_.end) + (score_.isLoop ? 0 : ringingOut);
    return std::move(score_);
  }

 private:
  struct PlacedChord {
    double tick;
    Chord chord;
  };

  const ScorePlan& plan_;
  Score score_;
  std::vector<PlacedChord> chords_;

  void addSection(const SectionPlan& section) {
    int start = score_.end, end = start + section.bars * score_.bar;
    auto chords = std::ranges::find(section.tunes, "chords", &SectionPlan::Tune::voice);
    need(chords != section.tunes.end(), 0, fmt::format("section '{}' has no chords", section.name));
    addChords(*chords, section);
    std::vector<const SectionPlan::Tune*> copies;
    for (auto& tune : section.tunes) {
      auto word = firstWordOf(tune.lines[0].text).first;
      if (tune.voice == "drums")
        addDrums(tune, section);
      else if (word == "with" || word == "under")
        copies.push_back(&tune);
      else if (tune.voice != "chords")
        addTune(tune, section);
    }
    for (auto* copy : copies) addCopy(*copy);
    if (section.name == plan_.preview && score_.preview == 0) score_.preview = score_.secondOf(start);
    score_.sections.push_back({start, end, section.played});
    score_.end = end;
  }

  void addChords(const SectionPlan::Tune& tune, const SectionPlan& section) {
    double bar = score_.end;
    for (auto& line : barsOf(tune.lines, section)) {
      auto names = wordsOf(line.text);
      for (size_t i = 0; i < names.size(); i++)
        chords_.push_back(
            {bar + double(i) * score_.bar / double(names.size()), chordOf(names[i], section.up, line.number)});
      bar += score_.bar;
    }
  }
  const Chord& chordAt(int tick) const {
    auto next = std::ranges::upper_bound(chords_, tick + 0.5, {}, &PlacedChord::tick);
    return std::prev(next)->chord;
  }

  Score::Voice& voiceOf(std::string_view name) { return *std::ranges::find(score_.voices, name, &Score::Voice::name); }

  // The drums beat.
  void addDrums(const SectionPlan::Tune& tune, const SectionPlan& section) {
    int bar = score_.end;
    for (auto& line : barsOf(tune.lines, section)) {
      for (auto name : split(line.text, '+'))
        if (name != "off")
          for (auto& row : known(name, plan_.patterns, "pattern", line.number)) addRow(row, bar, section.loudness);
      bar += score_.bar;
    }
  }
  void addRow(const DrumRow& row, int bar, int loudness) {
    auto steps = filled(row.steps);
    for (size_t i = 0; i < steps.size(); i++) {
      if (steps[i] == '.') continue;
      int tick = bar + int(i) * score_.step;
      double force = steps[i] == 'X' ? 115 : steps[i] == 'o' ? 52 : 90;
      score_.hits.push_back({tick, row.key, (force + 2 * score_.strengthOf(tick)) * loudness / 100});
    }
  }
  std::string filled(const Line& row) const {  // a short one is repeated to the end of the bar
    std::string steps;
    for (char c : row.text)
      if (c != ' ') steps += c;
    size_t size = size_t(score_.bar / score_.step), own = steps.size();
    need(own && size % own == 0, row.number,
         fmt::format("a row of {} steps does not fill a bar of {} evenly", own, size));
    while (steps.size() < size) steps += steps.substr(0, own);
    return steps;
  }

  // A voice plays.
  struct Hand {
    Score::Voice& voice;
    const SectionPlan& section;
    size_t held = 0;  // of the last notes, those that a "-" or "_" prolongs
    int length = 4;   // steps of the last word

    void begin(Score::Note note) {
      note.loudness = section.loudness;
      voice.notes.push_back(std::move(note));
      held++;
    }
    void hold(int ticks) {
      for (size_t i = voice.notes.size() - held; i < voice.notes.size(); i++)
        voice.notes[i].parts.back().ticks += ticks;
    }
  };
  void addTune(const SectionPlan::Tune& tune, const SectionPlan& section) {
    Hand hand{voiceOf(tune.voice), section};
    int bar = score_.end;
    for (auto& line : barsOf(tune.lines, section)) {
      isMelody(line.text) ? addMelody(hand, line, bar) : addFigure(hand, line, bar);
      bar += score_.bar;
    }
  }
  void addMelody(Hand& hand, const Line& bar, int start) {
    int tick = start;
    for (auto& text : wordsOf(bar.text)) {
      auto word = wordOf(text, hand.length, bar.number);
      int ticks = word.steps() * score_.step;
      if (word.kind == Word::Hold) {
        need(hand.held != 0, bar.number, "'_' has no note before it to hold");
        hand.hold(ticks);
      } else {
        hand.held = 0;
      }
      if (word.kind == Word::Tone) {
        Score::Note note{.tick = tick, .isAccented = word.isAccented};
        for (auto [steps, pitch] : word.parts) note.parts.push_back({steps * score_.step, pitch + hand.section.up});
        hand.begin(std::move(note));
      }
      tick += ticks;
    }
    need(tick == start + score_.bar, bar.number,
         fmt::format("a bar of '{}' in '{}' has {} steps, not {}: {}", hand.voice.name, hand.section.name,
                     (tick - start) / score_.step, score_.bar / score_.step, bar.text));
  }
  void addFigure(Hand& hand, const Line& bar, int start) {
    int tick = start;
    for (char sign : filled(bar)) {
      if (sign == '-') {
        hand.hold(score_.step);
      } else {
        hand.held = 0;
        if (sign != '.')
          for (int pitch : tonesOf(sign, chordAt(tick), hand.voice.lowest, bar.number))
            hand.begin({.tick = tick, .parts = {{score_.step, pitch}}, .isAccented = sign == 'X', .isFigure = true});
      }
      tick += score_.step;
    }
  }
  static std::vector<int> tonesOf(char sign, const Chord& chord, int lowest, int line) {
    auto placed = [lowest](int tone) { return lowest + ((tone - lowest) % 12 + 12) % 12; };
    if (sign == '1' || sign == '8') return {placed(chord.bass) + (sign == '8' ? 12 : 0)};
    if (sign >= '2' && sign <= '7') {
      auto [octave, tone] = std::div(sign - '1', int(chord.tones.size()));
      return {placed(chord.root) + chord.tones[size_t(tone)] + 12 * octave};
    }
    need(sign == 'x' || sign == 'X', line, fmt::format("'{}' is no step of a figure: x X 1 to 8 - and .", sign));
    std::set<int> all;
    for (int tone : chord.tones) all.insert(placed(chord.root + tone));
    return {all.begin(), all.end()};
  }

  // "with lead up 12" doubles a voice, "under lead" sings the next tone of the chord that is a third or more below it.
  void addCopy(const SectionPlan::Tune& tune) {
    int line = tune.lines[0].number;
    auto words = wordsOf(tune.lines[0].text);
    need(words.size() == 2 || (words.size() == 4 && words[2] == "up"), line,
         "write 'with lead', 'with lead up 12' or 'under lead'");
    known(words[1], plan_.voices, "voice", line);
    int up = words.size() == 4 ? numberIn(words[3], "'up'", -36, 36, line) : 0;
    auto& notes = voiceOf(tune.voice).notes;
    for (auto note : std::vector(voiceOf(words[1]).notes)) {
      if (note.tick < score_.end) continue;
      int below = 0;
      if (words[0] == "under")
        for (below = 3; !chordAt(note.tick).has(note.parts[0].pitch - below);) below++;
      for (auto& part : note.parts) part.pitch += up - below;
      notes.push_back(std::move(note));
    }
  }

  void letRing(Score::Voice& voice) {
    for (auto& note : voice.notes) {
      if (!note.isFigure) continue;
      auto next = std::ranges::upper_bound(chords_, note.tick + 0.5, {}, &PlacedChord::tick);
      int change = next == chords_.end() ? score_.end : int(std::lround(next->tick));
      note.ring = std::max(0, change - note.end());
    }
  }
};

}  // namespace

int Score::Note::end() const {
  return std::accumulate(parts.begin(), parts.end(), tick, [](int sum, auto& part) { return sum + part.ticks; });
}

double Score::secondOf(double tick) const {
  double before = std::min(tick, double(turn)), after = tick - before;
  return (before / beatsPerMinute + after / beatsPerMinuteAfter) * 60 / ticksPerBeat;
}

double Score::tickOf(double second) const {
  double before = std::min(second, secondOf(turn)), after = second - before;
  return (before * beatsPerMinute + after * beatsPerMinuteAfter) / 60 * ticksPerBeat;
}

int Score::strengthOf(int tick) const {
  int inBar = tick % bar;
  if (inBar == 0) return 4;
  if (inBar % ticksPerBeat == 0) return inBar * 2 == bar ? 3 : 2;
  return inBar * 2 % ticksPerBeat == 0;
}

Score compose(const ScorePlan& plan) { return Composer(plan).compose(); }

}  // namespace demo
