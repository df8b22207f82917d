#include "stage/game_control.h"
#include "tests/support/started_game.h"
#include "wallet/user_control.h"

// From a fresh machine to the loading of a play, by taps. Goes with the selection's stand-in.
TEST(SongList, aSongIsFetchedAndPlayed) {
  GameWithServer game({.content = Paths::build() / "demo"});
  auto isAt = [](SCENE_TYPE type) { return SceneControl::SceneId() == type && GameWithServer::IsSettled(); };
  game.runUntil([&] { return game.dump().find("next") != std::string::npos; }, 30);
  game.tap("next");
  game.runUntil([&] { return isAt(SCENE_TYPE::Title); });
  game.step();
  game.tap("signIn");
  ASSERT_TRUE(game.runUntil([&] { return game.dump("PopupRoot").find("btnOk") != std::string::npos; }, 60));
  game.run(1);
  game.tap("PopupRoot/btnOk");
  ASSERT_TRUE(game.runUntil(&UserControl::IsOpened, 60));
  game.run(1);
  game.tap("SelectMusic");
  ASSERT_TRUE(game.runUntil([&] { return isAt(SCENE_TYPE::SelectMusic); }));
  game.run(0.5);

  auto song = *std::ranges::find_if(MusicControl::DisplayList(), [](auto& each) { return !each->IsLocked(); });
  game.tap(fmt::format("{}/Normal", song->Code()));
  ASSERT_TRUE(game.runUntil([&] { return isAt(SCENE_TYPE::IngameLoading); }, 60));
  EXPECT_TRUE(song->IsInstalled(Difficult::NORMAL));
  EXPECT_EQ(GameControl::SelectedMusic(), song);
  EXPECT_EQ(GameControl::SelectedDifficult(), Difficult::NORMAL);
  UserControl::Close();
}
