#include "tools/demo/music/score_plan.h"

namespace demo {

namespace {

Score::Voice voiceOf(std::span<const std::string> words, int line) {
  need(!words.empty(), line, "a voice needs its instrument");
  Score::Voice voice{.program = numberIn(words[0], "the instrument", 0, 127, line)};
  struct Setting {
    int Score::Voice::* value = nullptr;
    int least = 0, most = 0;
  };
  constexpr std::pair<std::string_view, Setting> settings[] = {
      {"volume", {&Score::Voice::volume, 0, 127}  },
      {"place",  {&Score::Voice::place, -100, 100}},
      {"reverb", {&Score::Voice::reverb, 0, 127}  },
      {"echo",   {&Score::Voice::echo, 0, 16}     },
      {"low",    {&Score::Voice::lowest}          },
      {"pedal",  {}                               },
  };
  for (size_t i = 1; i < words.size(); i++) {
    auto& setting = words[i];
    auto [value, least, most] = known(setting, settings, "setting of a voice", line);
    if (!value) {
      voice.rings = true;
      continue;
    }
    need(++i < words.size(), line, fmt::format("'{}' needs a value", setting));
    voice.*value = setting == "low" ? pitchOf(words[i], line) : numberIn(words[i], setting, least, most, line);
  }
  return voice;
}

bool isName(std::string_view word) {
  constexpr std::string_view taken[] = {"chords", "play", "loud", "drums"};
  return !word.empty() && word[0] >= 'a' && word[0] <= 'z' && std::ranges::find(taken, word) == std::end(taken) &&
         std::ranges::all_of(word, [](char c) { return std::isalnum(uint8_t(c)); });
}

class PlanReader {
 public:
  ScorePlan plan;

  void read(const Line& line) {
    auto [word, rest] = firstWordOf(line.text);
    bool isInside = std::isspace(uint8_t(line.text[0]));
    need(!isInside || pattern_ || section_, line.number, "an indented line belongs under a 'pattern' or a 'section'");
    if (isInside && pattern_)
      readDrums(word, rest, line.number);
    else if (isInside)
      readTune(word, rest, line.number);
    else {
      pattern_ = nullptr;
      section_ = nullptr;
      if (word == "pattern")
        pattern_ = &(plan.patterns[rest] = {});
      else if (word == "section")
        beginSection(wordsOf(rest), line.number);
      else
        plan.readHead(line);
    }
  }

 private:
  std::vector<DrumRow>* pattern_ = nullptr;
  SectionPlan* section_ = nullptr;
  std::set<std::string> own_;  // lines that began in this section, and aren't those that it took over

  // verse 8; verse2 = verse up 2
  void beginSection(const std::vector<std::string>& words, int line) {
    bool isCopy = words.size() >= 3 && words[1] == "=";
    bool isRight = isCopy ? words.size() == 3 || (words.size() == 5 && words[3] == "up") : words.size() == 2;
    need(isRight, line, "write 'section verse 8' or 'section verse2 = verse up 2'");
    SectionPlan section;
    if (isCopy)
      section = known(words[2], plan.sections, "section", line);
    else
      section.bars = numberIn(words[1], "the count of bars", 1, 64, line);
    if (words.size() == 5) section.up += numberIn(words[4], "'up'", -36, 36, line);
    section.name = words[0];
    std::erase_if(plan.sections, [&](auto& other) { return other.first == section.name; });
    section_ = &plan.sections.emplace_back(section.name, section).second;
    own_.clear();
  }

  void readDrums(const std::string& drum, const std::string& steps, int line) {
    int key = known(drum, drums, "drum", line);
    need(steps.find_first_not_of("xXo. ") == steps.npos, line,
         "a row of drums has x, X (loud), o (soft) and . (silence)");
    pattern_->push_back({
        key, {line, steps}
    });
  }

  void readTune(const std::string& word, const std::string& rest, int line) {
    if (word == "play") {
      known(rest, plan.voices, "voice", line);
      section_->played = rest;
    } else if (word == "loud") {
      section_->loudness = numberIn(rest, "'loud'", 30, 130, line);
    } else {
      if (word != "chords" && word != "drums") known(word, plan.voices, "voice", line);
      if (rest == "off") {
        std::erase_if(section_->tunes, [&](auto& tune) { return tune.voice == word; });
        return;
      }
      auto& lines = section_->tune(word).lines;
      if (own_.insert(word).second) lines.clear();
      lines.push_back({line, rest});
    }
  }
};

}  // namespace

SectionPlan::Tune* SectionPlan::find(std::string_view voice) {
  auto found = std::ranges::find(tunes, voice, &Tune::voice);
  return found == tunes.end() ? nullptr : &*found;
}

SectionPlan::Tune& SectionPlan::tune(std::string_view voice) {
  auto* found = find(voice);
  return found ? *found : tunes.emplace_back(std::string(voice));
}

void ScorePlan::readHead(const Line& from) {
  int line = from.number;
  auto [word, rest] = firstWordOf(from.text);
  auto words = wordsOf(rest);
  auto number = [&](std::string_view what, int least, int most) { return numberIn(rest, what, least, most, line); };
  if (word == "title") {
    title = rest;
  } else if (word == "tempo") {
    bool turns = words.size() == 6 && words[1] == "then" && words[3] == "from" && words[4] == "bar";
    need(words.size() == 1 || turns, line, "write 'tempo 120' or 'tempo 120 then 132 from bar 33'");
    tempo = numberIn(words[0], "the tempo", 40, 240, line);
    if (turns) {
      tempoAfter = numberIn(words[2], "the tempo", 40, 240, line);
      turn = numberIn(words[5], "the bar", 2, 999, line) - 1;
    }
  } else if (word == "beats") {
    beats = number("'beats'", 2, 8);
  } else if (word == "steps") {
    steps = number("'steps'", 2, 8);
    need(Score::ticksPerBeat % steps == 0, line, "a beat has 2, 3, 4, 5, 6 or 8 steps");
  } else if (word == "loop") {
    need(rest.empty(), line, "'loop' stands alone");
    isLoop = true;
  } else if (word == "loudness") {
    loudness = number("the loudness", -30, -10);
  } else if (word == "voice") {
    need(!words.empty() && isName(words[0]), line, fmt::format("'{}' can't name a voice", rest));
    voices.emplace_back(words[0], voiceOf(std::span(words).subspan(1), line)).second.name = words[0];
  } else if (word == "drums") {
    kit = voiceOf(words, line);
  } else if (word == "order") {
    for (auto& name : words) {
      known(name, sections, "section", line);
      order.push_back(name);
    }
  } else if (word == "preview") {
    need(std::ranges::find(order, rest) != order.end(), line, fmt::format("'{}' is not in the order", rest));
    preview = rest;
  } else {
    throw Mistake(line,
                  fmt::format("'{}' is none of title, tempo, beats, steps, loop, loudness, voice, drums, pattern, "
                              "section, order, preview",
                              word));
  }
}

ScorePlan readPlan(std::span<const Line> lines) {
  PlanReader reader;
  for (auto& line : lines) reader.read(line);
  auto& plan = reader.plan;
  need(plan.tempo != 0, 0, "there is no line 'tempo'");
  need(!plan.voices.empty(), 0, "there is no line 'voice'");
  need(!plan.order.empty(), 0, "there is no line 'order'");
  for (auto& name : plan.order)
    need(plan.isLoop || !known(name, plan.sections, "section", 0).played.empty(), 0,
         fmt::format("section '{}' does not say what to play ('play lead')", name));
  return std::move(plan);
}

}  // namespace demo
