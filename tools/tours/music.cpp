// A player with a past looks for a song: by order, by group and by heart, and begins to play.
#include "login/login_control.h"
#include "stage/game_control.h"
#include "tools/demo/past.h"
#include "tools/tours/signed_in_walk.h"

namespace {

using enum SCENE_TYPE;

struct MusicWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  void becomeExperienced() {
    signIn();
    server.run([](standin::World& world) { demo::givePast(world, *world.players.find(UserControl::ObjectID())); });
    bool isBack = false;
    LoginControl::LoginAuto([&](auto&&...) { isBack = true; });
    await("the player's past", [&] { return isBack; });
  }

  void openSongs() {
    SceneControl::OpenScene(SelectMusic);
    reach(SelectMusic);
    game.run(2);
  }
  void showSongs() {
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.5);
      openSongs();
      game.stop("songs " + std::to_string(width));
    }
  }

  void chooseOrder() {
    tap("SelectMusicScene/sort");
    game.stop("orders");
    tap("SelectMusicScene/sort/options/1");
    game.run(0.5);
    game.stop("order of songs");
    tap("Popup_FavoriteMusic/tab1");
    tap("Popup_FavoriteMusic/albumContents/1");
    game.run(2);
    game.stop("groups");
  }
  void chooseSongs() {
    tap("SelectMusicScene/sort");
    tap("SelectMusicScene/sort/options/1");
    tap("Popup_FavoriteMusic/tab2");
    tap("Popup_FavoriteMusic/musicContents/3");
    awaitSongs();
    game.stop("new songs");
  }
};

void WalkMusic(Headless& game) {
  {
    MusicWalk walk(game);
    walk.becomeExperienced();
    walk.showSongs();
    walk.chooseOrder();
    walk.chooseSongs();
    walk.playSong("normal");
    game.stop("loading");
  }
  UserControl::Close();
}

Tour tour{"music", WalkMusic};

}  // namespace
