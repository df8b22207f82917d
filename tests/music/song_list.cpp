#include "content/asset_control.h"
#include "stage/game_control.h"
#include "tests/support/signed_in_game.h"

// From the lobby to the loading of a play, by taps. Goes with the selection's stand-in.
TEST(SongList, aSongIsFetchedAndPlayed) {
  SignedInGame game;
  Client::setAssetVersion(0);  // nothing is downloaded before the tables have come
  AssetControl::Open(true);
  game.runUntil([] { return AssetControl::State() == AssetControl::STATE::Done; });
  auto isAt = [](SCENE_TYPE type) { return SceneControl::SceneId() == type && GameWithServer::IsSettled(); };
  game.tap("SelectMusic");
  ASSERT_TRUE(game.runUntil([&] { return isAt(SCENE_TYPE::SelectMusic); }));
  game.run(0.5);

  auto song = *std::ranges::find_if(MusicControl::DisplayList(), [](auto& each) { return !each->IsLocked(); });
  game.tap(fmt::format("{}/Easy", song->Code()));
  ASSERT_TRUE(game.runUntil([&] { return isAt(SCENE_TYPE::IngameLoading); }, 60));
  EXPECT_TRUE(song->IsInstalled(Difficult::EASY));
  EXPECT_EQ(GameControl::SelectedMusic(), song);
  EXPECT_EQ(GameControl::SelectedDifficult(), Difficult::EASY);
  AssetControl::Close();
}
