#pragma once
#include "rhythm/seq/chart_writer.h"
#include "tools/demo/music/score.h"
#include "tools/demo/world.h"

// Charts of the demo songs: who plays them well plays the melody. The rules: songs/README.md.
namespace demo {

enum class Level { Easy, Normal, Hard, Battle };

struct LevelRules {
  std::string_view name;
  int type;           // of the chart
  int lanes, stride;  // lanes are numbered 0 to 12 whatever their count
  double leastGap;    // seconds from one note of a hand to its next one
  bool slides;        // held notes lead the finger to another lane
  bool isTwoHanded;

  double leastLift() const { return std::min(leastGap, 0.4); }  // from the end of a held one to the next
};
constexpr LevelRules levels[] = {
    {"easy",   104, 4,  4, 0.8,  false, false},
    {"normal", 107, 7,  2, 0.4,  true,  false},
    {"hard",   113, 13, 1, 0.22, true,  true },
    {"battle", 107, 7,  2, 0.3,  true,  false},
};
constexpr double quietSeconds = 3;  // at the beginning and at the end

ChartPlan chartOf(const Score&, Level);
int playNotes(const ChartPlan&);  // every point of a held one counts
// Gives the address, as World::image. The chart names the song, a file beside it.
std::string chart(World&, const std::string& name, ChartPlan, const std::string& song);

// What ships with the game: eight taps to measure the player's timing by, and the first lesson.
ChartPlan syncChart();
ChartPlan lessonChart();

}  // namespace demo
