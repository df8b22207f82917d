#include "tools/demo/charts.h"
#include "tools/demo/media.h"

// What the scene dev/play plays: one song, with a chart for each number of lanes.
namespace demo {

void addTestPlay(World& world) {
  const std::string folder = "shipped/test/", song = "music_ek_ove";
  auto score = scoreOf("midnight_signal");
  world.file(folder + song + ".a.bytes", soundFile(score));
  constexpr std::pair<Level, std::string_view> charts[] = {
      {Level::Easy,   "_4" },
      {Level::Normal, "_7" },
      {Level::Hard,   "_13"}
  };
  for (auto [level, lanes] : charts)
    chart(world, folder + song + std::string(lanes), chartOf(*score, level), song + ".a.bytes");
}

}  // namespace demo
