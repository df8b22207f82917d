#pragma once
#include "app/overlays/loading_indicator.h"
#include "cards/book/card_book_control.h"
#include "cards/screens/inventory_scene.h"
#include "cards/screens/select_theme_popup.h"
#include "server/cards.h"
#include "tests/cards/player_with_cards.h"

// A player in front of his cards.
struct InventoryGame : PlayerWithCards {
  using STATE = InventoryScene::STATE;

  InventoryGame() { open(); }
  void open() {
    openScene(SCENE_TYPE::Inventory);
    EXPECT_TRUE(runUntil([] { return state() == STATE::Default; }));
    settle();
  }

  static STATE state() { return STATE(SceneControl::SceneInstance()->State()); }
  void settle() {  // what was asked of the server has come, and popups have opened or gone
    run(0.3);
    runUntil([] { return !LoadingIndicator::IsActive(); });
    run(0.7);
  }
  void touch(std::string_view path) {
    path.starts_with("card ") ? tap(listed(path.substr(5))) : tap(path);
    settle();
  }
  // The newest ones stand first in the strip.
  void giveCards(int32_t code, CardGrade grade, int count) {
    player([=](auto& each, auto& world) {
      for (int i = 0; i < count; ++i)
        each.list("cards", "all").push_back(standin::makeCard(world, code, int64_t(grade), 1));
    });
    ASSERT_EQ(answerOf(&InventoryControl::GetCardList), 1000);
    InventoryControl::Open();
    open();
    touch("btnSort");
    touch("newest");
  }
  // In the open choice of a theme, scrolled to that one.
  std::string rowOfTheme(int32_t group, int32_t theme) {
    auto& themes = CardBookControl::GetGroupItem(CardBookControl::MyInfo()->GroupList, group)->ThemeList;
    auto row = std::ranges::find(themes, theme, [](auto& each) { return each->Data->Code(); }) - themes.begin();
    auto list = Popup::Focused().as<SelectThemePopup>()->Scroller();
    list->JumpTo(int(row), list->pageSettings, 0);
    run(0.5);
    return fmt::format("Popup_Theme_Select/Container/{}", row);
  }

 private:
  // "card 3": the fourth one in the strip.
  static Ref<Object> listed(std::string_view index) {
    return SceneControl::SceneObject()
        ->get<InventoryView>()
        ->cardView->Scroller()
        ->object()
        ->find("Container")
        ->find(index);
  }
};
