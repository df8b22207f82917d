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

  game.giveCards(803003, CardGrade::C, 1);
  EXPECT_TRUE(std::ranges::any_of(InventoryControl::CardMap(), isNew));
  game.touch("selectMusic");  // another way out
  EXPECT_TRUE(
      game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::SelectMusic && GameWithServer::IsSettled(); }));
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

// The player compares two cards, begins to enhance the candidate, and changes something else on the way back.
TEST(InventoryScreen, wayBackFromAnEnhancedCandidate) {
  constexpr int32_t group = 1;
  struct Candidate : InventoryGame {
    Ref<InventoryView> view;
    Candidate() {
      player([](auto& each, auto&) { each.user["themeChanger"] = 1; });
      UserControl::SetThemeChanger(1);
      giveCards(803003, CardGrade::C, 2);
      view = SceneControl::SceneObject()->get<InventoryView>();
      touch("deck/2");
      touch("card 0");
      touch("equipView/btnIntensify");
      touch("selectView/toggleLock");  // its own panel stands there then
      touch("selectView/toggleLock");
      EXPECT_EQ(state(), STATE::Main);
    }
    void goBack() {
      back();
      settle();
    }
  };
  {
    SCOPED_TRACE("two others are compared");
    Candidate game;
    game.touch("btnSort");
    game.touch("sortView/opened/low");
    game.touch("card 0");  // the one in the deck
    EXPECT_NE(game.dump("mainView/btnChange").find("Unequip"), std::string::npos);
    game.touch("card 0");
    EXPECT_EQ(game.state(), InventoryScene::STATE::Equip);
    game.goBack();
    game.touch("mainView/btnIntensify");
    game.goBack();
    EXPECT_EQ(game.state(), InventoryScene::STATE::Main);
  }
  {
    SCOPED_TRACE("the candidate has another theme");
    Candidate game;
    game.touch("btnExchangeTheme");
    game.touch("Popup_Notice_2Btn/btnOk");
    game.touch("Popup_Theme_Exchange/btnExchange");
    game.run(5);
    game.touch("Popup_Theme_Exchange/btnOk");
    auto theme = game.view->selectView->themeName->text;
    game.goBack();
    EXPECT_EQ(game.state(), InventoryScene::STATE::Equip);
    EXPECT_EQ(game.view->equipView->themeName->text, theme);
    game.touch("btnEquip");
    auto deck = game.deck(group);
    InventoryControl::OpenGroup();
    EXPECT_EQ(game.deck(group), deck) << "the place is taken after the next sign-in, too";
  }
}
