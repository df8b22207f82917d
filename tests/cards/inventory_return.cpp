#include "tests/cards/inventory_game.h"

namespace {

struct Traveller : InventoryGame {
  // State, card and what stands beside it.
  static std::string shown() {
    auto view = SceneControl::SceneObject()->get<InventoryView>();
    std::string text = fmt::format("{} {}", int(state()), view->selectView->themeName->text);
    if (state() == STATE::Equip) text += " or " + view->equipView->themeName->text;
    for (auto& [id, card] : InventoryControl::CardMap())
      if (card->IsMaterial) text += fmt::format(" {}", id);
    if (auto popup = Popup::Focused()) text += " " + popup->object()->name;
    return text;
  }
};

}  // namespace

// A card with a space of its own is looked at on another screen.
TEST(InventoryScreen, thePlayerComesBackToTheSamePanel) {
  constexpr int32_t withSpace = 807002;
  struct Case {
    const char* what;
    std::vector<std::string> taps;
    std::string look;
  } cases[] = {
      {"a card",                  {},                                        "selectView/picture"},
      {"its materials",           {"mainView/btnIntensify", "btnRecommend"}, "selectView/picture"},
      {"two cards",               {"mainView/btnChange"},                    "equipView/picture" },
      {"a candidate's materials",
       {"mainView/btnChange", "equipView/btnIntensify", "btnRecommend"},
       "selectView/picture"                                                                      },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    Traveller game;
    game.giveCards(withSpace, CardGrade::R, 1);
    game.touch("card 0");
    for (auto& path : c.taps) game.touch(path);
    std::string before = game.shown();
    game.tap(c.look);
    auto isOn = [](SCENE_TYPE type) { return SceneControl::SceneId() == type && GameWithServer::IsSettled(); };
    ASSERT_TRUE(game.runUntil([&] {
      if (auto popup = Popup::Focused(); popup && popup->IsOpened()) popup->OnOk();  // it is downloaded first
      return isOn(SCENE_TYPE::CardDetail);
    }));
    game.settle();
    game.back();
    ASSERT_TRUE(
        game.runUntil([&] { return isOn(SCENE_TYPE::Inventory) && game.state() >= Traveller::STATE::Default; }));
    game.settle();
    EXPECT_EQ(game.shown(), before);
    game.back();
    game.settle();
    EXPECT_NE(game.shown(), before) << "the way back leads on";
  }
}
