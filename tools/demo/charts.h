#pragma once
#include "rhythm/seq/chart_writer.h"
#include "tools/demo/media.h"

// Charts of the demo songs. Their notes lie on the beats and lanes that the tune's melody asks for, so that playing
// them well sounds right.
namespace demo {

enum class Level { Easy, Normal, Hard, Battle };

ChartPlan composeChart(const Tune&, Level);
int playNotes(const ChartPlan&);
// Gives the address, as World::image. The chart names the song, a file beside it.
std::string chart(World&, const std::string& name, ChartPlan, const std::string& song);

// What ships with the game: eight taps to measure the player's timing by, and the first lesson.
extern const Tune syncTune, lessonTune;
ChartPlan syncChart();
ChartPlan lessonChart();

}  // namespace demo
