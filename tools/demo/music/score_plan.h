#pragma once
#include "tools/demo/music/score.h"

// What a file of music says, before it is laid out in time.
namespace demo {

struct SectionPlan {
  struct Tune {
    std::string voice{};  // or "chords" or "drums"
    std::vector<Line> lines{};
  };
  std::string name{};
  int bars = 0, up = 0, loudness = 100;
  std::string played{};
  std::vector<Tune> tunes{};

  Tune* find(std::string_view voice);
  Tune& tune(std::string_view voice);  // a new one when there is none
};

struct DrumRow {
  int key = 0;
  Line steps{};
};

struct ScorePlan {
  std::string title{};
  int tempo = 0, tempoAfter = 0, turn = 0;  // the bar of the second tempo, from 0
  int beats = 4, steps = 4;                 // in a bar, in a beat
  int barSteps = 0;                         // 0: as the beats say
  bool isLoop = false;
  int loudness = -14;
  std::vector<std::pair<std::string, Score::Voice>> voices{};
  Score::Voice kit{.volume = 100, .reverb = 20};
  std::map<std::string, std::vector<DrumRow>> patterns{};
  std::vector<std::pair<std::string, SectionPlan>> sections{};
  std::vector<std::string> order{};
  std::string preview = "chorus";  // the section with which it begins

  void readHead(const Line&);  // a line that belongs to no pattern or section
};

ScorePlan readPlan(std::span<const Line>);
Score compose(const ScorePlan&);

}  // namespace demo
