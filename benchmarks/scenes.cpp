// A thousand changes of scene, and what a frame of the waiting game costs.

#include <unistd.h>

#include <fstream>

#include "app/scene_control.h"
#include "app/system_control.h"
#include "benchmarks/measure.h"
#include "engine/drive.h"

namespace {

// The second number in statm counts pages: 25,600 pages of 4,096 bytes are 100 MB. If the file
// can't be read, the result is 0.
double UsedMegaBytes() {  // pages of this process in memory
  int64_t all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return double(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// Waits until the change is over, so that two of them never overlap.
void OpenScene(Headless& game, SceneControl::SCENE_TYPE type) {
  SceneControl::OpenScene(type);
  game.runUntil([] { return !SceneControl::IsSceneChanging(); });
}

void BenchScenes() {
  using enum SceneControl::SCENE_TYPE;
  Headless game;
  Scenes::loadNow("Game");
  game.run(1);
  // One call is two changes and ends where the next one begins.
  auto change = [&] {
    OpenScene(game, Lobby);
    OpenScene(game, Inventory);
  };
  // A hundred changes go ahead, so that what is loaded once is in memory before the first reading.
  for (int i = 0; i < 50; ++i) change();
  double before = UsedMegaBytes();
  auto start = Time::microseconds();
  for (int i = 0; i < 500; ++i) change();
  double ms = double(Time::microseconds() - start) / 1000;
  // 500 rounds of two are the 1,000 changes, so 5,000 ms in all print as 5 ms.
  fmt::print("a change of scene           {:.2f} ms, {:.1f} MB before and {:.1f} MB after 1,000\n", ms / 1000, before,
             UsedMegaBytes());
  fmt::print("SystemControl.Update        {:.4f} ms a frame\n", 1e3 * Measure([] { SystemControl::Update(); }));
}

Bench bench{"scenes", BenchScenes};

}  // namespace
