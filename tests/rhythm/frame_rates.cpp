#include <random>

#include "tests/rhythm/scripted_play.h"

// Taps and slides, more or less on time, by a player who is the same for the same seed.

namespace {

class Improviser {
 public:
  explicit Improviser(uint32_t seed) : random_(seed) {}

  ChartPlan Chart() {
    std::vector<ChartFile::Event> events;
    double sec = 2;
    int32_t lane = 0;
    for (int i = 0; i < 50; ++i) {
      lane = (lane + Between(1, 3) * 4) % 16;  // two presses of one lane in one frame count once
      if (Between(0, 5) > 0) {
        events.push_back({tickOf(sec), 0, lane, 0, 0, 0});
        sec += Between(20, 50) / 100.0;
        continue;
      }
      events.push_back({tickOf(sec), 0, lane, 0, 11, 0});
      events.push_back({tickOf(sec + 0.4), 0, Between(0, 3) * 4, 0, 12, 0});
      events.push_back({tickOf(sec + 0.8), 0, lane, 0, 12, 0});
      sec += 1.3;
    }
    return chartOf(std::move(events), sec + 2);
  }

  void Play(ScriptedPlay& play) {
    int finger = 0;
    for (auto& note : *play.view->Notes) {
      if (note.IsLongMiddle()) continue;
      finger = (finger + 1) % 10;
      play.Press(finger, note.ChannelId, play.SecOf(note.Id, Off(170)));
      auto* last = &note;
      for (; last->LongNext; last = last->LongNext)
        play.Move(finger, last->LongNext->ChannelId, play.SecOf(last->LongNext->Id, Off(175)));
      play.Release(finger, play.SecOf(last->Id, Between(180, 260)));  // perhaps at once after a move
    }
  }

 private:
  std::mt19937 random_;
  int Between(int least, int most) { return least + int(random_() % uint32_t(most - least + 1)); }
  int Off(int most) {  // milliseconds; never just on the edge of a judgement
    int off = Between(-most, most);
    return std::abs(off) == 90 ? 0 : off;
  }
};

}  // namespace

TEST(PlayFrameRates, changeNothing) {
  for (uint32_t seed = 1; seed <= 12; ++seed) {
    std::set<std::string> outcomes;
    for (int frames : {30, 60, 144}) {
      Improviser player(seed);
      ScriptedPlay play(player.Chart(), {});
      player.Play(play);
      play.Run(frames);
      std::string judgements;
      for (auto& note : *play.view->Notes) judgements += "MGPS-"[int32_t(note.Judge)];
      outcomes.insert(judgements);
    }
    EXPECT_EQ(outcomes.size(), 1u) << "seed " << seed << "\n" << fmt::format("{}", fmt::join(outcomes, "\n"));
  }
}
