// From one scene to the next.
#include "app/scene_control.h"
#include "tests/support/test.h"

TEST(Scenes, theGameOpensItsFirstOne) {
  Headless game;
  Scenes::loadNow("Game");
  EXPECT_TRUE(game.runUntil([] { return bool(SceneControl::SceneInstance()) || SceneControl::SceneObject(); }));
  EXPECT_EQ(SceneControl::SceneId(), SceneControl::SCENE_TYPE::Entry);
  EXPECT_TRUE(game.errors().empty());
}
