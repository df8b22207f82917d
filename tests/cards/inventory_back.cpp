#include "tests/cards/inventory_game.h"

// Where the back key leads from each state.
TEST(InventoryScreen, backKey) {
  using enum InventoryScene::STATE;
  struct Case {
    const char* what;
    std::vector<std::string> taps;
    InventoryScene::STATE before, after;
  } cases[] = {
      {"a card",                  {"deck/2"},                                     Main,      Default},
      {"a free place",            {"deck/4", "btnChange"},                        Main,      Default},
      {"two cards",               {"deck/2", "card 1"},                           Equip,     Main   },
      {"enhancing",               {"deck/2", "mainView/btnIntensify"},            Intensify, Main   },
      {"enhancing the candidate", {"deck/2", "card 1", "equipView/btnIntensify"}, Intensify, Equip  },
  };
  InventoryGame game;
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    for (auto& path : c.taps) game.touch(path);
    EXPECT_EQ(game.state(), c.before);
    game.back();
    game.settle();
    EXPECT_EQ(game.state(), c.after);
    for (int i = 0; i < 3 && game.state() != Default; ++i) {
      game.back();
      game.settle();
    }
    ASSERT_EQ(game.state(), Default);
  }

  // From the decks it leads out, and the cards count as seen.
  auto isNew = [](auto& each) { return each.second->IsNew; };
  EXPECT_TRUE(std::ranges::any_of(InventoryControl::CardMap(), isNew));
  game.back();
  EXPECT_TRUE(
      game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::Lobby && GameWithServer::IsSettled(); }));
  EXPECT_FALSE(std::ranges::any_of(InventoryControl::CardMap(), isNew));

  // While the screen opens, it changes nothing.
  SceneControl::OpenScene(SCENE_TYPE::Inventory);
  std::set<InventoryScene::STATE> seen;
  game.runUntil([&] {
    if (!GameWithServer::IsSettled()) return false;
    if (game.state() == Default) return true;
    seen.insert(game.state());
    SceneControl::SceneInstance()->Back();
    return false;
  });
  EXPECT_TRUE(seen.contains(LoadingData));
  EXPECT_TRUE(seen.contains(Wait));
  EXPECT_EQ(game.state(), Default);
  EXPECT_EQ(SceneControl::SceneId(), SCENE_TYPE::Inventory);
}
