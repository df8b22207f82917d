#include "tests/rhythm/scripted_play.h"
#include "tests/support/allocations.h"

namespace {

// Long notes, taps on every lane, misses and changes of the fever: once it runs, a play takes no memory.
void PlaySteadily(bool isOnScreen) {
  std::vector<ChartFile::Event> events;
  for (int i = 0; i < 400; ++i) {
    double sec = 2 + i * 0.1;
    bool isLong = i % 20 == 0;
    events.push_back({tickOf(sec), 0, i % 4 * 4, 0, isLong ? 11 : 0, 0});
    if (isLong) events.push_back({tickOf(sec + 0.5), 0, i % 4 * 4, 0, 12, 0});
  }
  std::ranges::stable_sort(events, {}, &ChartFile::Event::tick);
  IngameCards cards{IngameCard{}, IngameCard{.Score = 3}};
  ScriptedPlay play(chartOf(events, 45), {.cards = cards, .isOnScreen = isOnScreen});
  for (auto& note : *play.view->Notes)
    if (note.IsLongStart())
      play.Hold(note.Id, 0, 30, 15);
    else if (!note.IsLongNote && note.Id % 50 != 7)
      play.Tap(note.Id, note.Id % 90 - 45);
  for (int finger = 0; finger < 16; ++finger) {  // the engine makes room for as many as there ever were
    play.Press(finger, 4, 1);
    play.Move(finger, 8, 1);
    play.Release(finger, 1.2);
  }
  play.Start();
  Audio::close();  // without a window, what it plays is kept for tests
  play.RunUntil(60, 3);
  int64_t before = allocations();
  play.RunUntil(60, 40);
  EXPECT_EQ(allocations() - before, 0);
}

}  // namespace

TEST(SteadyPlay, rulesAllocateNothing) { PlaySteadily(false); }
TEST(SteadyPlay, theScreenAllocatesNothing) { PlaySteadily(true); }
