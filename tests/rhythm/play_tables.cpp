/*
 * Plays scripted charts through IngameView and compares judgements, combo, scores and life with
 * fixed tables. Usually a test plans a chart, queues touches or keys on a ScriptedPlay and then
 * runs it, often once for each frame rate with the same expected values. Tap tests compare an
 * Outcome as text; long note tests use expectHits, which also checks when a point was judged. The
 * last tests put the notes on the screen and change the tempo.
 */
#include "rhythm/ports.h"
#include "tests/net/kept_ports.h"
#include "tests/rhythm/scripted_play.h"

// What a player gets for how well the notes were hit. It must not depend on how often the screen is drawn.

namespace {

using Mode = IngameView::DIFFICULT_MODE;
constexpr int frameRates[] = {30, 60, 144};
// No value means that the note gets no tap at all, while 0 is a tap exactly on time.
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

// Comparing text shows all values when a test fails, and takes life to two decimals, so that
// 92.6667 equals the 92.67 of a table.
std::string textOf(const Outcome& o) {
  return fmt::format("{}/{}/{}/{} combo {} card {} total {} life {:.2f}", o.counts[0], o.counts[1], o.counts[2],
                     o.counts[3], o.combo, o.cardScore, o.total, o.life);
}

Outcome outcomeOf(const IngameView& view) {
  auto score = view.Score->CalcIngameScore();
  // Life is static in IngameView, so it has to be read before another play starts.
  return {view.JudgementCount, view.ComboCountMax, score.cardScore, score.score,
          double(IngameView::Life.CurrentLifeGauge)};
}

// Even notes are hit late and odd ones early, so one row checks both sides of a limit.
std::optional<double> alternating(int note, double ms) { return note % 2 ? -ms : ms; }

std::optional<double> mixed(int note) {
  // Of ten notes four are within 90 ms, three within 210, two within 300 and one is untouched; 100
  // notes therefore give the 10/20/30/40 of the tables.
  constexpr std::optional<double> offsets[] = {0.0, 50.0, -50.0, 100.0, -100.0, 150.0, 250.0, -250.0, 0.0, {}};
  return offsets[note % 10];
}

}  // namespace

TEST(PlayTables, taps) {
  using Script = std::optional<double> (*)(int note);
  Script onTime = [](int) { return std::optional(0.0); };
  Script nothing = [](int) { return untouched; };
  // On Hard a super perfect note is worth 600, a perfect one 300 and a good one 150; Normal gives
  // nine tenths of that and Easy eight. A point of a card's score adds 200 to a super perfect: 100
  // * (600 + 17 * 200) = 400000. Mixed on Hard: 40 * 600 + 30 * 300 + 20 * 150 = 36000.
  struct Case {
    std::string_view name;
    Script script;
    Mode mode;
    // A miss is judged 300 ms after its note, when the next one, 250 ms on, is already hit. So
    // without note 30 the combo starts again at note 32 and reaches 68, and the mixed script gets
    // to 10 rather than 9. Life falls by 30, and each of those 68 notes gives a third back: 70 +
    // 22.67 = 92.67.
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
      // Set before the first note, so that the final level's bonus counts for the whole chart:
      // 72000 instead of 70200.
      if (c.themeLevel == 3) play.view->SetFeverState(IngameView::FEVER::FeverFinal);
      play.Run(frames);
      EXPECT_EQ(textOf(outcomeOf(*play.view)), textOf(c.expected)) << c.name << " at " << frames << " frames";
    }
}

TEST(PlayTables, theGameIsOverWithoutTouches) {
  struct Case {
    Mode mode;
    int32_t misses;
    // The taps start at 2 s and are due 0.1 s behind the chart; a miss is certain 0.3 s after
    // that. On Hard the fourth tap, at 2.75 s, ends the game at 3.15 s.
    double second;
  } cases[] = {
      {Mode::Easy,   10, 4.651},
      {Mode::Normal, 5,  3.401},
      {Mode::Hard,   4,  3.151},
  };
  for (auto& c : cases)
    for (int frames : frameRates) {
      // Without canBeLost a play goes on at zero life, as the untouched row with its 100 misses
      // shows.
      ScriptedPlay play(chartOfTaps(100, 0.25), {.mode = c.mode, .canBeLost = true});
      int told = 0;
      play.view->AddEvent(IngameView::EVENT::Gameover, [&](int32_t, const Ref<Object>&) { ++told; });
      play.Run(frames);
      EXPECT_EQ(told, 1);
      EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{c.misses, 0, 0, 0}));
      EXPECT_EQ(IngameView::Life.CurrentLifeGauge, 0);
      // A frame at 30 per second lasts 0.033 s, so the end may be noticed that much late, but not
      // early.
      EXPECT_NEAR(play.view->Sequencer->Sec(), c.second, 0.04);
      EXPECT_GE(play.view->Sequencer->Sec(), c.second - 0.001);
    }
}

TEST(PlayTables, cardsTakeTurns) {
  for (int frames : frameRates) {
    ScriptedPlay play(chartOfTaps(100, 0.25),
                      {
                          .cards = {IngameCard{.Score = 17}, IngameCard{}, IngameCard{.Score = 8}}
    });
    for (int i = 0; i < 100; ++i) play.Tap(i, 0);
    play.Run(frames);
    // The first card's turns cover 36 notes and the others' 32 each: 60000 + 200 * (17 * 36 + 8 *
    // 32) = 233600. The empty card in the middle still gets the plain worth of its notes.
    EXPECT_EQ(textOf(outcomeOf(*play.view)), textOf({
                                                 {0, 0, 0, 100},
                                                 100, 233600, 268660, 100
    }))
        << frames;
    std::vector<int64_t> members;
    for (double score : play.view->Score->MemberScores) members.push_back(std::llround(score));
    EXPECT_EQ(members, (std::vector<int64_t>{161200, 22980, 84480})) << frames;
  }
}

// --- Long notes.

namespace {

// A long note with points at 2, 3 and 4 seconds, on these lanes.
ChartPlan longNote(std::array<int32_t, 3> lanes) {
  return chartOf(
      {
          {tickOf(2), 0, lanes[0], 0, 11, 0},
          {tickOf(3), 0, lanes[1], 0, 12, 0},
          {tickOf(4), 0, lanes[2], 0, 12, 0}
  },
      7);
}

struct Hit {
  char judge;     // S, P, G or M
  double second;  // by which it was judged: by a touch exactly then, else in the first frame from it on
  bool isTouch = false;
};

void expectHits(ScriptedPlay& play, std::span<const Hit> hits, std::string_view name) {
  for (size_t i = 0; i < hits.size(); ++i) {
    auto& note = play.NoteAt(int32_t(i));
    auto where = fmt::format("{}, point {}", name, i);
    // Miss, good, perfect and super perfect are 0 to 3; a Judge of 4 gives a dash, which equals no
    // expected letter.
    EXPECT_EQ("MGPS-"[int32_t(note.Judge)], hits[i].judge) << where;
    double second = double(play.view->Context->TickToSec(note.JudgeTick));
    EXPECT_GE(second, hits[i].second - 0.0015) << where;
    // A touch is judged at its own time, which leaves only a small rounding. What the clock
    // decides waits for the next frame, up to 0.033 s later at 30 per second.
    EXPECT_LE(second, hits[i].second + (hits[i].isTouch ? 0.0015 : 0.041)) << where;
  }
}

}  // namespace

// The points are due 0.1 s behind the chart, at 2.1, 3.1 and 4.1 s. While the finger holds on, the
// middle point counts from 0.2 s before (2.9) and the last from 0.3 s before (3.8). Not held, they
// are missed 0.2 s and 0.3 s after: 3.3 and 4.4. A start missed at 2.4 takes the other two with
// it.
TEST(PlayTables, longNotes) {
  using Play = ScriptedPlay;
  constexpr std::array<int32_t, 3> straight{4, 4, 4}, slide{0, 4, 8};
  auto keys = [](Play& play, double overlap) {
    // A key is let go overlap seconds after the next goes down. With -0.05 the first is up at 2.95
    // and the second comes at 3, so for 50 ms nothing is held.
    constexpr double at[] = {2.1, 3, 4, 4.3};
    constexpr char key[] = {'d', 'f', 'j'};
    for (int i = 0; i < 3; ++i) play.PressKey(Key(key[i]), at[i], at[i + 1] + (i < 2 ? overlap : 0));
  };
  struct Case {
    std::string_view name;
    std::array<int32_t, 3> lanes;
    std::function<void(Play&)> script;
    // Points that come while the finger stays down get the judgement of the press: a start 100 ms
    // late makes all three perfect. After a gap they are no better than good.
    std::array<Hit, 3> hits;
    uint32_t combo;
    // A long note costs 30 once, however many of its points are missed, so one, two and three
    // misses all leave 70.
    float life;
  } cases[] = {
      {"held",                                       straight, [](Play& p) { p.Hold(0, 0, 50); },    {{{'S', 2.1, true}, {'S', 2.901}, {'S', 3.8}}},       3, 100},
      {"pressed 100 ms late",
       straight,                                               [](Play& p) { p.Hold(0, 100, 50); },
       {{{'P', 2.2, true}, {'P', 2.901}, {'P', 3.8}}},
       3,                                                                                                                                                     100},
      {"pressed 250 ms late",
       straight,                                               [](Play& p) { p.Hold(0, 250, 50); },
       {{{'G', 2.35, true}, {'G', 2.901}, {'G', 3.8}}},
       3,                                                                                                                                                     100},
      {"released 240 ms early",
       straight,                                               [](Play& p) { p.Hold(0, 0, -240); },
       {{{'S', 2.1, true}, {'S', 2.901}, {'S', 3.8}}},
       3,                                                                                                                                                     100},
      {"released 310 ms early",
       straight,                                               [](Play& p) { p.Hold(0, 0, -310); },
       {{{'S', 2.1, true}, {'S', 2.901}, {'M', 4.401}}},
       2,                                                                                                                                                     70 },
      {"released 500, pressed 200 ms early",
       straight,                                               [](Play& p) {
         p.Hold(0, 0, -500);
         // This is 200 ms before the last point is due at 4.1. A tap that early would be perfect,
         // but a second grip is only good.
         p.Press(1, 4, 3.9);
         p.Release(1, 4.2);
       },                                                                            {{{'S', 2.1, true}, {'S', 2.901}, {'G', 3.9, true}}},
       3,                                                                                                                                                     100},
      {"released 500 ms early, pressed 100 ms late",
       straight,                                               [](Play& p) {
         p.Hold(0, 0, -500);
         p.Press(1, 4, 4.2);
         p.Release(1, 4.3);
       },                                                                            {{{'S', 2.1, true}, {'S', 2.901}, {'G', 4.2, true}}},
       3,                                                                                                                                                     100},
      {"released 1500, pressed 1100 ms early",
       straight,                                               [](Play& p) {
         p.Hold(0, 0, -1500);
         p.Press(1, 4, 3);
         p.Release(1, 4.2);
       },                                                                            {{{'S', 2.1, true}, {'G', 3, true}, {'G', 3.8}}},
       3,                                                                                                                                                     100},
      {"released 1500 ms early",
       straight,                                               [](Play& p) { p.Hold(0, 0, -1500); },
       {{{'S', 2.1, true}, {'M', 3.301}, {'M', 3.301}}},
       1,                                                                                                                                                     70 },
      {"pressed for 30 ms",
       straight,                                               [](Play& p) {
         p.Press(0, 4, 2.1);
         p.Release(0, 2.13);
       },                                                                            {{{'S', 2.1, true}, {'M', 3.301}, {'M', 3.301}}},
       1,                                                                                                                                                     70 },
      {"never pressed",                              straight, [](Play&) {},                         {{{'M', 2.401}, {'M', 2.401}, {'M', 2.401}}},         0, 70 },
      {"slide",
       slide,                                                  [](Play& p) {
         p.Press(0, 0, 2.1);
         // A move comes 100 ms before its point is due and is judged like a touch, at the moment
         // the finger reaches the lane.
         p.Move(0, 4, 3);
         p.Move(0, 8, 4);
         p.Release(0, 4.2);
       },                                                                               {{{'S', 2.1, true}, {'S', 3, true}, {'S', 4, true}}},
       3,                                                                                                                                                     100},
      {"slide with overlapping keys",
       slide,                                                  [&](Play& p) { keys(p, 0.05); },
       {{{'S', 2.1, true}, {'S', 3, true}, {'S', 4, true}}},
       3,                                                                                                                                                     100},
      {"slide with gaps between keys",
       slide,                                                  [&](Play& p) { keys(p, -0.05); },
       {{{'S', 2.1, true}, {'G', 3, true}, {'G', 4, true}}},
       3,                                                                                                                                                     100},
      {"slide without moving",
       slide,                                                  [](Play& p) {
         // The finger stays in lane 0, so the point in lane 4 runs out at 3.3 and takes the last
         // one with it.
         p.Press(0, 0, 2.1);
         p.Release(0, 4.2);
       },                                                                               {{{'S', 2.1, true}, {'M', 3.301}, {'M', 3.301}}},
       1,                                                                                                                                                     70 },
  };
  for (auto& c : cases)
    for (int frames : frameRates) {
      ScriptedPlay play(longNote(c.lanes), {});
      c.script(play);
      play.Run(frames);
      auto name = fmt::format("{} at {} frames", c.name, frames);
      expectHits(play, c.hits, name);
      EXPECT_EQ(play.view->ComboCountMax, c.combo) << name;
      EXPECT_NEAR(IngameView::Life.CurrentLifeGauge, c.life, 0.005) << name;
    }
}

TEST(PlayTables, twoLongNotesAtOnce) {
  // The points lie in order of time, so even indexes belong to the note in lane 0 and odd ones to
  // the note in lane 12; the table of hits follows that.
  auto plan = chartOf(
      {
          {tickOf(2), 0, 0,  0, 11, 0},
          {tickOf(2), 0, 12, 0, 21, 0},
          {tickOf(3), 0, 0,  0, 12, 0},
          {tickOf(3), 0, 12, 0, 22, 0},
          {tickOf(4), 0, 0,  0, 12, 0},
          {tickOf(4), 0, 12, 0, 22, 0}
  },
      7);
  constexpr Hit hits[] = {
      {'S', 2.1, true},
      {'S', 2.1, true},
      {'M', 3.301},
      {'S', 2.901},
      {'M', 3.301},
      {'S', 3.8}
  };
  for (int frames : frameRates) {
    ScriptedPlay play(plan, {});
    play.Press(0, 0, 2.1);
    play.Release(0, 2.5);
    play.Hold(1, 0, 50, 1);
    play.Run(frames);
    expectHits(play, hits, fmt::format("{} frames", frames));
    EXPECT_EQ(play.view->ComboCountMax, 3u);
    // The miss leaves 70, and the last point, judged after it, gives a third back.
    EXPECT_NEAR(IngameView::Life.CurrentLifeGauge, 70.33, 0.005);
  }
}

// The renderer places the notes, so it decides with the rules what a touch hits.
TEST(PlayTables, onTheRealScreen) {
  // Must come out as in the mixed row for Hard, where isOnScreen is not set.
  ScriptedPlay taps(chartOfTaps(100, 0.25), {.isOnScreen = true});
  for (int i = 0; i < 100; ++i)
    if (auto offset = mixed(i)) taps.Tap(i, *offset);
  taps.Run(60);
  EXPECT_EQ(textOf(outcomeOf(*taps.view)), textOf({
                                               {10, 20, 30, 40},
                                               10, 36000, 36030, 0
  }));
}

TEST(PlayTables, slideOnTheRealScreen) {
  ScriptedPlay play(longNote({0, 4, 8}), {.isOnScreen = true});
  play.Press(0, 0, 2.1);
  play.Move(0, 4, 3);
  play.Move(0, 8, 4);
  play.Release(0, 4.2);
  play.Run(60);
  constexpr Hit hits[] = {
      {'S', 2.1, true},
      {'S', 3,   true},
      {'S', 4,   true}
  };
  expectHits(play, hits, "slide");
}

// The track shows notes of other tempos where the clock will meet them.
TEST(PlayTables, severalTempos) {
  // Declared before the play, so that it is destroyed after it.
  KeptPorts ports;
  ports.port(RhythmPorts::IsMultiTempo) = [] { return true; };
  auto plan = chartOfTaps(60, 0.25);
  plan.tempos = {
      {0,           4, 120},
      {tickOf(6),   4, 200},
      {tickOf(9.5), 4, 90 }
  };
  ScriptedPlay play(plan, {.isOnScreen = true});
  for (int i = 0; i < 60; ++i) play.Tap(i, 0);
  play.Run(60);
  EXPECT_EQ(play.view->JudgementCount, (Note::JudgementCounts{0, 0, 0, 60}));
}

TEST(PlayTables, changesOfTempoDontMoveNotes) {
  KeptPorts ports;
  ports.port(RhythmPorts::IsMultiTempo) = [] { return true; };
  auto plan = chartOfTaps(30, 0.25);
  plan.tempos = {
      {0,           4, 120},
      {tickOf(4),   4, 200},
      {tickOf(4.1), 4, 90 }, // shorter than the frame that stutters
      {tickOf(6),   4, 150}
  };
  ScriptedPlay play(plan, {.isOnScreen = true});
  play.Start();
  // A note takes this long from the far end to the judgement line, so a frame of 0.02 s moves it
  // by 0.02 / 3.5 = 0.0057.
  constexpr double secondsInSight = 3.5;
  std::vector<float> before(30);
  for (int frame = 0; frame < 500; ++frame) {
    double from = play.view->Sequencer->Sec();
    for (int i = 0; i < 30; ++i) before[size_t(i)] = play.NoteAt(i).Pos01;
    // Frames of 0.02 s cannot skip the window of 0.05 s, and the long one leads out of it, so
    // there is one stutter, close to the changes of tempo from 4 s on.
    play.game.step(from > 3.6 && from < 3.65 ? 0.4 : 0.02);
    double way = (play.view->Sequencer->Sec() - from) / secondsInSight;
    for (int i = 0; i < 30; ++i) {
      auto& note = play.NoteAt(i);
      // Notes that have just come in, are leaving or are judged need not move at this pace.
      bool isSeen = before[size_t(i)] > 0.01 && note.Pos01 < 1.09 && !note.IsEnd && !note.IsJudged();
      if (!isSeen) continue;
      ASSERT_NEAR(note.Pos01 - before[size_t(i)], way, 0.002) << i << " at " << from;
      // It is judged 0.02 s later than it is drawn.
      ASSERT_NEAR(note.Pos01 - note.PosCali01, 0.02 / secondsInSight, 0.002) << i << " at " << from;
    }
  }
}
