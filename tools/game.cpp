// The game itself. --scene NAME opens one scene alone, --set NAME=VALUE changes a setting for this run. Without a
// display it plays a few seconds by itself and leaves a picture.
#include "app/scenes/scene_control.h"
#include "device/kits/stand_ins.h"
#include "engine/drive.h"

namespace {

bool hasDisplay() { return std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY"); }

bool isTitleOpen() {  // after the logos
  return SceneControl::SceneId() == SCENE_TYPE::Title && !SceneControl::IsSceneChanging();
}

int photograph(const App::Options& options) {
  Headless game(options);
  Scenes::loadNow(options.firstScene);
  if (options.firstScene == "Game") game.runUntil(&isTitleOpen, 20);
  game.run(3);
  auto picture = Paths::build() / "play.png";
  game.screenshot(picture);
  fmt::print("{}\n", picture.string());
  return game.errors().empty() ? 0 : 1;
}

}  // namespace

int main(int count, char** words) {
  App::Options options;
  for (int i = 1; i < count; i += 2) {
    std::string_view option = words[i], value = i + 1 < count ? words[i + 1] : "";
    auto equals = value.find('=');
    if (option == "--scene" && !value.empty()) {
      options.firstScene = value;
    } else if (option == "--set" && equals != value.npos) {
      options.settings.insert_or_assign(std::string(value.substr(0, equals)), value.substr(equals + 1));
    } else {
      fmt::print(stderr, "game [--scene NAME] [--set NAME=VALUE]...\n");
      return 2;
    }
  }
  try {
    StandIns::Check(options.settings);
  } catch (const std::invalid_argument& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 2;
  }
  return hasDisplay() ? App::run(options) : photograph(options);
}
