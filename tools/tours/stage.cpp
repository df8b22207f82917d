// A new guest chooses a song and starts its play.
#include "stage/game_control.h"
#include "tools/tours/signed_in_walk.h"

namespace {

void WalkStage(Headless& game) {
  {
    SignedInWalk walk(game);
    walk.signIn();
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      walk.tap("scenes/SelectMusic");
      walk.reach(SCENE_TYPE::SelectMusic);
      game.stop("songs " + std::to_string(width));
      if (width != 1136) SceneControl::OpenScene(SCENE_TYPE::Lobby), walk.reach(SCENE_TYPE::Lobby);
    }
    walk.tap("10/Easy");
    walk.reach(SCENE_TYPE::IngameLoading);
    game.stop("loading");
  }
  UserControl::Close();
}

Tour tour{"stage", WalkStage};

}  // namespace
