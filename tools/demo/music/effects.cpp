#include "tools/demo/music/effects.h"

#include "tools/demo/music/score_plan.h"

namespace demo {

namespace {

struct Entry {
  std::string name;
  int line = 0;
  std::vector<Line> lines{};
};

// An entry is one bar, as long as its longest line.
class Effect {
 public:
  Effect(const ScorePlan& head, const Entry& entry) : plan_(head) {
    plan_.title = entry.name;
    SectionPlan bar{.name = entry.name, .bars = 1};
    bar.tune("chords").lines = {
        {entry.line, "Em"}
    };
    for (auto& line : entry.lines) read(line, bar);
    need(plan_.barSteps != 0, entry.line, fmt::format("'{}' has no notes", entry.name));
    for (auto& tune : bar.tunes)
      if (tune.voice != "chords") fill(tune.lines[0]);
    if (!drums_.empty()) {
      for (auto& row : drums_) fill(row.steps);
      plan_.patterns["beat"] = drums_;
      bar.tune("drums").lines = {
          {entry.line, "beat"}
      };
    }
    plan_.sections.emplace_back(entry.name, bar);
    plan_.order = {entry.name};
  }

  Score score() const {
    auto score = compose(plan_);
    int end = score.end + ring_ * score.step;
    for (auto& voice : score.voices)
      for (auto& note : voice.notes)
        if (voice.rings) note.ring = end - note.end();
    score.seconds = score.secondOf(end);
    score.fade = score.seconds - score.secondOf(score.end);
    return score;
  }

 private:
  ScorePlan plan_;
  std::vector<DrumRow> drums_;
  int ring_ = 12;  // steps

  void read(const Line& from, SectionPlan& bar) {
    auto [word, rest] = firstWordOf(from.text);
    Line line{from.number, rest};
    bool isDrum = std::ranges::any_of(drums, [&](auto& drum) { return drum.first == word; });
    if (word == "tempo" || word == "loudness") {
      plan_.readHead(from);
    } else if (word == "ring") {
      ring_ = numberIn(rest, "'ring'", 1, 96, from.number);
    } else if (word == "chords") {
      bar.tune(word).lines = {line};
    } else if (isDrum) {
      drums_.push_back({known(word, drums, "drum", from.number), line});
    } else {
      known(word, plan_.voices, "voice or drum", from.number);
      bar.tune(word).lines = {line};
    }
    if (word != "tempo" && word != "loudness" && word != "ring" && word != "chords")
      plan_.barSteps = std::max(plan_.barSteps, stepsIn(line));
  }
  static int stepsIn(const Line& line) {
    auto words = wordsOf(line.text);
    int sum = 0, length = 4;
    if (!isMelody(line.text))
      for (auto& word : words) sum += int(word.size());
    else if (words[0] != "with" && words[0] != "under")
      for (auto& word : words) sum += wordOf(word, length, line.number).steps();
    return sum;
  }
  // Shorter lines end in silence.
  void fill(Line& line) const {
    int steps = stepsIn(line), missing = plan_.barSteps - steps;
    if (steps && missing)
      line.text += isMelody(line.text) ? fmt::format(" {}r", missing) : std::string(size_t(missing), '.');
  }
};

Shared<const Score> scoreOf(const ScorePlan& head, const std::string& source, const Entry& entry) {
  auto score = std::make_shared<Score>(Effect(head, entry).score());
  score->source = source;
  for (auto& line : entry.lines) score->source += line.text + '\n';
  return score;
}

// Somebody who is glad hums faster and repeats his highest note, somebody who is sad hums slowly and backwards.
Entry gladly(Entry entry) {
  for (auto& line : entry.lines) {
    auto [word, rest] = firstWordOf(line.text);
    auto notes = wordsOf(rest);
    int length = 4;
    auto pitch = [&](const std::string& note) { return wordOf(note, length, line.number).parts[0].second; };
    if (word == "tempo")
      line.text = fmt::format("tempo {:.0f}", 1.2 * numberIn(rest, "the tempo", 40, 200, line.number));
    else if (word != "ring" && word != "loudness")
      line.text += " " + *std::ranges::max_element(notes, {}, pitch);
  }
  return entry;
}
Entry sadly(Entry entry) {
  for (auto& line : entry.lines) {
    auto [word, rest] = firstWordOf(line.text);
    auto notes = wordsOf(rest);
    std::ranges::reverse(notes);
    if (word == "tempo")
      line.text = fmt::format("tempo {:.0f}", 0.75 * numberIn(rest, "the tempo", 54, 240, line.number));
    else if (word != "ring" && word != "loudness")
      line.text = fmt::format("{} {}", word, fmt::join(notes, " "));
  }
  return entry;
}

}  // namespace

Effects::Effects(std::span<const Line> lines) {
  ScorePlan head;
  std::string source;  // what all of them depend on
  std::vector<Entry> entries, artists;
  std::vector<Entry>* last = nullptr;
  for (auto& line : lines) {
    auto [word, rest] = firstWordOf(line.text);
    auto words = wordsOf(rest);
    if (std::isspace(uint8_t(line.text[0]))) {
      need(last, line.number, "an indented line belongs under an 'effect' or an 'artist'");
      last->back().lines.push_back(line);
    } else if (word == "glad" || word == "sad") {
      for (auto& moment : words) moments_[moment] = word == "glad" ? Glad : Sad;
    } else if (word == "effect" || word == "artist") {
      need(!words.empty(), line.number, fmt::format("this {} has no name", word));
      last = word == "effect" ? &entries : &artists;
      last->push_back({words.back(), line.number});
    } else {
      head.readHead(line);
      source += line.text + '\n';
    }
  }
  need(!artists.empty(), 0, "no artist hums");
  for (auto& entry : entries) sounds[entry.name] = scoreOf(head, source, entry);
  for (auto& entry : artists)
    artists_.push_back(
        {scoreOf(head, source, entry), scoreOf(head, source, gladly(entry)), scoreOf(head, source, sadly(entry))});
}

Shared<const Score> Effects::hummed(int artist, std::string_view moment) const {
  auto mood = moments_.find(moment);
  return artists_[size_t(artist - 1) % artists_.size()][mood == moments_.end() ? Calm : mood->second];
}

}  // namespace demo
