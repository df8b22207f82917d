#include "tests/rhythm/scripted_play.h"

// What a player gets for how well the notes were hit. It must not depend on how often the screen is drawn.

namespace {

using Mode = IngameView::DIFFICULT_MODE;
constexpr int frameRates[] = {30, 60, 144};
constexpr std::optional<double> untouched;

IngameCards cardOf(int32_t score, int32_t energy) {
  return {
      IngameCard{.Score = score, .Energy = energy}
  };
}

struct Outcome {
  Note::JudgementCounts counts{};  // miss, good, perfect, super perfect
  uint32_t combo = 0;
  int32_t cardScore = 0, total = 0;
  double life = 0;
};

std::string textOf(const Outcome& o) {
  return fmt::format("{}/{}/{}/{} combo {} card {} total {} life {:.2f}", o.counts[0], o.counts[1], o.counts[2],
                     o.counts[3], o.combo, o.cardScore, o.total, o.life);
}

Outcome outcomeOf(const IngameView& view) {
  auto score = view.Score->CalcIngameScore();
  return {view.JudgementCount, view.ComboCountMax, score.cardScore, score.score,
          double(IngameView::Life.CurrentLifeGauge)};
}

std::optional<double> alternating(int note, double ms) { return note % 2 ? -ms : ms; }

std::optional<double> mixed(int note) {
  constexpr std::optional<double> offsets[] = {0.0, 50.0, -50.0, 100.0, -100.0, 150.0, 250.0, -250.0, 0.0, {}};
  return offsets[note % 10];
}

}  // namespace

TEST(PlayTables, taps) {
  using Script = std::optional<double> (*)(int note);
  Script onTime = [](int) { return std::optional(0.0); };
  Script nothing = [](int) { return untouched; };
  struct Case {
    std::string_view name;
    Script script;
    Mode mode;
    Outcome expected;
    IngameCards cards{};
    int themeLevel = 0;
  } cases[] = {
      {"on time", onTime, Mode::Easy, {{0, 0, 0, 100}, 100, 48000, 56160, 100}},
      {"on time", onTime, Mode::Normal, {{0, 0, 0, 100}, 100, 54000, 63180, 100}},
      {"on time", onTime, Mode::Hard, {{0, 0, 0, 100}, 100, 60000, 70200, 100}},
      {"card 17", onTime, Mode::Hard, {{0, 0, 0, 100}, 100, 400000, 468000, 100}, cardOf(17, 0)},
      {"theme 3", onTime, Mode::Hard, {{0, 0, 0, 100}, 100, 60000, 72000, 100}, {}, 3},
      {"89 ms", [](int i) { return alternating(i, 89); }, Mode::Hard, {{0, 0, 0, 100}, 100, 60000, 70200, 100}},
      {"91 ms", [](int i) { return alternating(i, 91); }, Mode::Hard, {{0, 0, 100, 0}, 100, 30000, 31500, 100}},
      {"209 ms", [](int i) { return alternating(i, 209); }, Mode::Hard, {{0, 0, 100, 0}, 100, 30000, 31500, 100}},
      {"211 ms", [](int i) { return alternating(i, 211); }, Mode::Hard, {{0, 100, 0, 0}, 100, 15000, 15000, 100}},
      {"299 ms late", [](int) { return std::optional(299.0); }, Mode::Hard, {{0, 100, 0, 0}, 100, 15000, 15000, 100}},
      {"301 ms late", [](int) { return std::optional(301.0); }, Mode::Hard, {{100, 0, 0, 0}, 0, 0, 0, 0}},
      {"without 30",
       [](int i) { return i == 30 ? untouched : 0.0; },
       Mode::Hard,
       {{1, 0, 0, 99}, 68, 59400, 61320, 92.67}},
      {"without 99",
       [](int i) { return i == 99 ? untouched : 0.0; },
       Mode::Hard,
       {{1, 0, 0, 99}, 99, 59400, 69480, 71.5},
       cardOf(0, 10)},
      {"mixed", mixed, Mode::Easy, {{10, 20, 30, 40}, 10, 28800, 28824, 62}},
      {"mixed", mixed, Mode::Normal, {{10, 20, 30, 40}, 10, 32400, 32427, 0}},
      {"mixed", mixed, Mode::Hard, {{10, 20, 30, 40}, 10, 36000, 36030, 0}},
      {"untouched", nothing, Mode::Hard, {{100, 0, 0, 0}, 0, 0, 0, 0}},
  };
  for (auto& c : cases)
    for (int frames : frameRates) {
      ScriptedPlay play(chartOfTaps(100, 0.25), {c.mode, c.cards});
      for (int i = 0; i < 100; ++i)
        if (auto offset = c.script(i)) play.Tap(i, *offset);
      if (c.themeLevel == 3) play.view->SetFeverState(IngameView::FEVER::FeverFinal);
      play.Run(frames);
      EXPECT_EQ(textOf(outcomeOf(*play.view)), textOf(c.expected)) << c.name << " at " << frames << " frames";
    }
}
