// The life of the game: it starts against the stand-in server, shows what can lie over a scene, goes through all of
// them, leaves for the background, and starts all over.
#include "app/restart.h"
#include "app/scenes/screens/stand_in_scene.h"
#include "engine/drive.h"
#include "engine/engine.h"
#include "server/standin.h"

namespace {

using enum SCENE_TYPE;

// Drives one game through its life. Its steps are built on each other: tap waits for its target,
// reach waits for a scene, go does both, and the longer walks combine them. A step that doesn't
// succeed throws, which ends the walk.
struct Walk {
  Headless& game;
  standin::Server server{{.content = Paths::build() / "demo"}};
  std::string screen;

  // The tour makes the Walk before it loads the first scene, so the home address already leads to
  // the server here when the game starts.
  explicit Walk(Headless& game) : game(game) { mapAddress(standin::homeAddress, server.address()); }

  // Gives the game 30 seconds to fulfil the condition; the text names the missed goal in the
  // error.
  void await(const std::string& what, const std::function<bool()>& condition) {
    if (!game.runUntil(condition, 30)) throw std::runtime_error("the game doesn't get as far as: " + what);
  }
  void tap(const std::string& path) {
    await(path, [&] { return !game.dump(path).empty(); });
    game.tap(path);
  }
  void stop(const std::string& name) { game.stop(name + " " + screen); }

  // The scene must be current, have an instance and be done changing. A short run follows, so that
  // errors from its first moments are caught here and not blamed on a later step.
  void reach(SCENE_TYPE type) {
    await(std::string(ToString(type)), [type] {
      return SceneControl::SceneId() == type && SceneControl::SceneInstance() && !SceneControl::IsSceneChanging();
    });
    game.run(0.2);
    if (!game.errors().empty()) throw std::runtime_error(game.errors().front());
  }
  void go(SCENE_TYPE type) {
    tap("scenes/" + std::string(ToString(type)));
    reach(type);
  }

  void start() {
    reach(Entry);
    await("the title's picture and film", [&] { return !game.dump("next").empty(); });
    game.run(1);
    stop("entry");
    tap("next");
    reach(Title);
    stop("title");
  }

  void touch(const std::string& name) {
    Vec2 place{Screen::width() * 0.7, Screen::height() * 0.45};
    game.touch(0, TouchPhase::Began, place);
    game.run(0.2);
    // The picture is taken between Began and Ended, while the finger is still down.
    stop(name);
    game.touch(0, TouchPhase::Ended, place);
    game.run(0.4);
  }

  void showOverlays() {
    go(Lobby);
    touch("sparks");
    struct Overlay {
      const char* button;
      double seconds;  // until it is at its best
    } overlays[] = {
        {"fade",    0.4},
        {"loading", 1  },
        {"wait",    1  },
        {"toast",   1  },
        {"popup",   0.5},
    };
    for (auto& overlay : overlays) {
      tap(overlay.button);
      game.run(overlay.seconds);
      stop(overlay.button);
      // The view makes this a comparison of letters; two plain char pointers would be compared by
      // address.
      if (std::string_view(overlay.button) == "popup") touch("sparks_popup");
      game.back();
      for (int i = 0; i < 40; ++i) game.step(0.1);  // until all of it is over
    }
  }

  void openMenu() {
    go(Inventory);
    tap("TopView/moreButton");
    stop("menu");
    tap("TopView/moreButton");
  }

  void visitAll() {
    // Walks the enumerators by number, both ends included, so a scene placed between AR and
    // CardDetail is visited without a change here.
    for (int32_t i = int32_t(AR); i <= int32_t(CardDetail); ++i) {
      if (SCENE_TYPE(i) == Help || SCENE_TYPE(i) == Ingame) continue;  // the latter needs a play
      go(SCENE_TYPE(i));
      stop(std::string(SceneControl::SceneName(SCENE_TYPE(i))));
    }
  }

  void leaveAndReturn() {
    go(Lobby);
    game.setPaused(true);
    game.run(60);
    game.setPaused(false);
    game.run(0.5);
    stop("back from the background");
  }

  void startAllOver() {
    // Must be read before the tap; read afterwards, it might already count the new start, and the
    // wait would run out.
    int32_t restarts = Restart::Generation();
    tap("reset");
    await("another start", [&] { return Restart::Generation() > restarts; });
    reach(Entry);
    stop("started all over");
  }
};

Tour tour{"app", [](Headless& game) {
            constexpr std::pair<int, int> screens[] = {
                {1136, 640},
                {1560, 720},
                {1024, 768}
            };
            // A deque leaves its elements where they are when it grows at the end, so the stages
            // are never moved.
            std::deque<SceneControl::Stage<StandInScene>> all;  // also of what is built: that has tours of its own
            for (int32_t type = int32_t(Entry); type <= int32_t(CardDetail); ++type) all.emplace_back(SCENE_TYPE(type));
            Walk walk(game);
            Scenes::loadNow("Game");
            // Each round begins at Entry: the load above leads there the first time, and
            // startAllOver brings the game back there for the next screen.
            for (auto [width, height] : screens) {
              game.setScreen(width, height);
              walk.screen = fmt::format("{}x{}", width, height);
              walk.start();
              walk.showOverlays();
              walk.openMenu();
              // The long visit to all scenes is made on the first screen only.
              if (width == 1136) walk.visitAll();
              walk.leaveAndReturn();
              walk.startAllOver();
            }
          }};

}  // namespace
