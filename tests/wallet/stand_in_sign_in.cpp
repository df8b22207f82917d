#include "tests/support/started_game.h"
#include "wallet/user_control.h"

// From a fresh machine to a signed-in player, by taps. Goes with the title's stand-in.
TEST(StandInSignIn, atTheTitle) {
  GameWithServer game({.content = Paths::build() / "demo"});
  game.runUntil([] { return true; });
  game.runUntil([&] { return game.dump().find("next") != std::string::npos; }, 30);
  game.tap("next");
  game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::Title && GameWithServer::IsSettled(); });
  game.step();
  game.tap("signIn");
  ASSERT_TRUE(game.runUntil([&] { return game.dump("PopupRoot").find("btnOk") != std::string::npos; }, 60));
  game.run(1);
  game.tap("PopupRoot/btnOk");
  EXPECT_TRUE(game.runUntil(&UserControl::IsOpened, 60));
}
