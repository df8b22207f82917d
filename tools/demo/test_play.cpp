#include "tools/demo/charts.h"

// What the scene dev/play plays: one song, with a chart for each number of lanes.
namespace demo {

void addTestPlay(World& world) {
  const std::string folder = "shipped/test/", song = "music_ek_ove";
  const Tune tune{.number = 3, .beatsPerMinute = 124, .seconds = 70};
  world.file(folder + song + ".a.bytes", songFile(tune));
  constexpr std::pair<Level, std::string_view> charts[] = {
      {Level::Easy,   "_4" },
      {Level::Normal, "_7" },
      {Level::Hard,   "_13"}
  };
  for (auto [level, lanes] : charts)
    chart(world, folder + song + std::string(lanes), composeChart(tune, level), song + ".a.bytes");
}

}  // namespace demo
