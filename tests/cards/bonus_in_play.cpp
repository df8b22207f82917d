#include "cards/inventory_control.h"
#include "tests/stage/loading.h"

// The score that a play of the first group begins with, by its deck.
TEST(BonusInPlay, beginsWithTheDecks) {
  LoadingAlone game;
  game.install();
  auto begins = [&] {
    game.openScene(SceneControl::SCENE_TYPE::IngameLoading);
    EXPECT_TRUE(game.reaches(SceneControl::SCENE_TYPE::Ingame));
    int32_t score = PreparedPlay()->LoadedScore->CalcIngameScore().score;
    PreparedPlay()->Clear();
    game.openScene(SceneControl::SCENE_TYPE::Lobby);
    return score;
  };
  EXPECT_EQ(begins(), 82) << "five C cards";

  InventoryControl::CardItems theme;
  for (auto& card : InventoryControl::Cards())
    if (card->Card->GroupCode() == 1 && card->Card->ThemeCode() == 803) theme.push_back(card);
  bool isEquipped = false;
  InventoryControl::AutoEquipCard(theme, [&] { isEquipped = true; });
  game.runUntil([&] { return isEquipped; });
  EXPECT_EQ(begins(), 286) << "a complete theme of R cards";

  EXPECT_EQ(game.answerOf([&](auto done) { InventoryControl::Unequip(theme[2], done); }), 1000);
  EXPECT_EQ(begins(), 20) << "one of them is missing";
}
