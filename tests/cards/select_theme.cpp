#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "cards/book/card_book_control.h"
#include "cards/screens/select_theme_popup.h"
#include "cards/select_theme_assist.h"
#include "tests/app/popup_stage.h"
#include "tests/cards/inventory_game.h"
#include "wallet/user_profile.h"

namespace {

const std::string rows = "Popup_Theme_Select/Container/";

struct ThemeList : PopupStage {
  std::string heard;
  bool isLock = false;

  Shared<SelectThemePopup::Params> params(int32_t count, const std::string& name) {
    auto params = std::make_shared<SelectThemePopup::Params>();
    params->themeCount = count;
    params->maxMemberCount = 2;
    params->eventCallback = [=, this, row = std::make_shared<SelectThemeCellView::Param>()](int32_t) -> auto& {
      row->equipThemeText = name;
      row->isHaveCard = true;
      row->isLock = isLock;
      row->cardParam.assign(2, CardSmallViewParams());
      return *row;
    };
    auto tell = [=, this](std::string_view what, auto... values) {
      heard += fmt::format("{} {}", name, what);
      ((heard += fmt::format(" {}", values)), ...);
    };
    params->onClickEventHandler = [=](auto&&, int32_t row, int32_t card) { tell("card", row, card); };
    params->onClickEquipCallback = [=](auto&&, int32_t row) { tell("equip", row); };
    params->onClickLockCallback = [=](auto&&, int32_t row, bool isOn) { tell("lock", row, isOn); };
    params->onClickLeaderToggleCallback = [=](auto&&, int32_t row, bool isOn) { tell("leader", row, isOn); };
    return params;
  }
  Ref<SelectThemePopup> open(Shared<SelectThemePopup::Params> params) {
    auto popup = PopupStage::open(params, "Custom/Popup_Theme_Select").as<SelectThemePopup>();
    game.run(0.3);
    return popup;
  }
  std::string tap(const std::string& path) {
    heard = "";
    game.tap(rows + path);
    return heard;
  }
};

struct ThemeGame : PlayerWithCards {
  static constexpr int32_t group = 1, complete = 803;  // its cards are the best that the player has
  std::optional<bool> told;

  std::string open(int32_t theme) {
    SelectThemeAssist::Open(group, [this](bool isOk) { told = isOk; });
    return scrollTo(*this, theme);
  }
  // Gives the path of its row.
  static std::string scrollTo(SignedInGame& game, int32_t theme) {
    game.runUntil([] { return Popup::Focused().as<SelectThemePopup>() && !LoadingIndicator::IsActive(); });
    auto& themes = CardBookControl::GetGroupItem(CardBookControl::MyInfo()->GroupList, group)->ThemeList;
    auto row = std::ranges::find(themes, theme, [](auto& each) { return each->Data->Code(); }) - themes.begin();
    auto& list = *Popup::Focused().as<SelectThemePopup>()->Scroller();
    list.JumpTo(int(row), list.pageSettings, 0);
    game.run(0.5);
    return rows + std::to_string(row);
  }
  void tapAndWait(const std::string& path) {
    tap(path);
    run(0.1);
    runUntil([] { return !LoadingIndicator::IsActive(); });
    run(0.3);
  }
  bool isOn(const std::string& path) { return !dump(path).empty(); }
  std::string notice() {  // that is open; closes it
    auto popup = Popup::Focused();
    if (!popup || popup.as<SelectThemePopup>()) return "";
    auto title = popup->TitleString();
    tap(popup->object()->name + "/btnOk");
    run(0.3);
    return title;
  }
};

}  // namespace

TEST(ThemeRows, aUsedRowTellsItsNewPlace) {
  ThemeList stage;
  auto popup = stage.open(stage.params(40, "A"));
  EXPECT_EQ(stage.tap("0/equipButton"), "A equip 0");
  EXPECT_EQ(stage.tap("1/cardLayout/1"), "A card 1 1");
  auto& list = *popup->Scroller();
  for (int row = 0; row <= 30; row += 5) list.JumpTo(row, list.pageSettings, 0), stage.game.step();
  EXPECT_EQ(stage.tap("30/equipButton"), "A equip 30");
  EXPECT_EQ(stage.tap("31/toggleLock"), "A lock 31 true");
  EXPECT_EQ(stage.tap("31/leaderThemeToggle"), "A leader 31 true");
}

TEST(ThemeRows, drawingSendsNothing) {
  ThemeList stage;
  auto popup = stage.open(stage.params(3, "A"));
  for (bool isLock : {true, false}) {
    stage.isLock = isLock;
    popup->Refresh();
    stage.game.run(0.2);
    EXPECT_EQ(stage.game.dump(rows + "0/lockOnObj").empty(), !isLock);
    EXPECT_EQ(stage.heard, "");
  }
  EXPECT_EQ(stage.tap("0/toggleLock"), "A lock 0 true") << "it was off";
}

TEST(ThemeRows, anotherGroupSoonAfter) {
  ThemeList stage;
  auto first = stage.open(stage.params(3, "A"));
  first->Close();
  auto second = stage.open(stage.params(2, "B"));
  EXPECT_EQ(second, first) << "a closed popup is used again";
  EXPECT_EQ(stage.tap("1/equipButton"), "B equip 1");
  EXPECT_TRUE(stage.game.dump(rows + "2").empty());
}

TEST(SelectTheme, equipsAWholeTheme) {
  ThemeGame game;
  auto row = game.open(ThemeGame::complete);
  EXPECT_FALSE(game.isOn(row + "/allEquip"));
  game.tapAndWait(row + "/equipButton");
  EXPECT_EQ(game.told, true);
  EXPECT_TRUE(Toast::IsActive());
  EXPECT_EQ(game.deck(ThemeGame::group).substr(0, 40), "R803001 R803002 R803003 R803004 R803005 ");
  EXPECT_EQ(game.inventory(), game.serverInventory());

  row = game.open(ThemeGame::complete);
  EXPECT_TRUE(game.isOn(row + "/allEquip"));
}

TEST(SelectTheme, locksAndLeads) {
  ThemeGame game;
  auto row = game.open(ThemeGame::complete);
  game.tapAndWait(row + "/toggleLock");
  game.tapAndWait(row + "/leaderThemeToggle");
  for (int32_t code = 803001; code <= 803005; ++code) EXPECT_TRUE(game.card(code)->IsLock()) << code;
  EXPECT_EQ(UserControl::LeaderTheme(), ThemeGame::complete);
  EXPECT_TRUE(game.isOn(row + "/lockOnObj") && game.isOn(row + "/leaderThemeIcon"));
  game.tapAndWait(row + "/leaderThemeToggle");
  EXPECT_EQ(UserControl::LeaderTheme(), -1);
  EXPECT_EQ(game.inventory(), game.serverInventory());
}

TEST(SelectTheme, whatIsRefusedStaysAsItWas) {
  struct Case {
    const char* command;
    const char* button;
    int32_t notice;  // 0: none
    bool isDeckKept;
  } cases[] = {
      {"Account.changeMyInfo",       "leaderThemeToggle", 0,    true },
      {"CardInventory.multiLock",    "toggleLock",        2059, true },
      {"CardInventory.multiUnequip", "equipButton",       2058, true },
      {"CardInventory.multiEquip",   "equipButton",       2057, false},
  };
  ThemeGame game;
  auto row = game.open(ThemeGame::complete);
  auto deck = game.deck(ThemeGame::group);
  for (auto& c : cases) {
    SCOPED_TRACE(c.command);
    game.server.fault(c.command, "code -7002");
    game.tapAndWait(row + "/" + c.button);
    EXPECT_EQ(game.notice(), c.notice ? LocalePopupControl::Find(c.notice)->Title() : "");
    EXPECT_EQ(game.deck(ThemeGame::group) == deck, c.isDeckKept);
    EXPECT_FALSE(game.isOn(row + "/lockOnObj") || game.isOn(row + "/leaderThemeIcon"));
    EXPECT_FALSE(game.told);
    EXPECT_EQ(game.inventory(), game.serverInventory());
  }
}

TEST(SelectTheme, cardsThatNoDeckTakes) {
  ThemeGame game;
  auto deck = game.deck(ThemeGame::group);
  auto row = game.open(ThemeGame::complete);
  std::map<ArtistTypeData*, bool> before;
  for (auto& artist : ArtistControl::OfGroup(ThemeGame::group)) {
    auto& type = *artist->Type()->model;
    before.emplace(&type, std::exchange(type.equipType, false));
  }
  game.tapAndWait(row + "/equipButton");
  EXPECT_EQ(game.notice(), LocalePopupControl::Find(2057)->Title());
  EXPECT_EQ(game.deck(ThemeGame::group), deck);
  for (auto& [type, isEquip] : before) type->equipType = isEquip;
}

TEST(SelectTheme, thePlayerComesBackToTheSameCard) {
  constexpr int32_t special = 807;
  InventoryGame game;
  game.touch("themeEquip");
  auto row = ThemeGame::scrollTo(game, special);
  auto card = row + "/cardLayout/1";
  auto focused = [] { return Popup::Focused() ? Popup::Focused()->object()->name : std::string(); };
  game.tap(card);
  game.settle();
  ASSERT_EQ(focused(), "Popup_Card_Info");
  EXPECT_EQ(game.dump(row), "") << "it makes room";
  game.tap("Popup_Card_Info/btnOk");
  game.settle();
  EXPECT_NE(game.dump(row), "");

  game.tap(card);
  game.settle();
  game.tap("Popup_Card_Info/touch");
  auto isOn = [](SCENE_TYPE type) { return SceneControl::SceneId() == type && GameWithServer::IsSettled(); };
  ASSERT_TRUE(game.runUntil([&] {
    if (focused().starts_with("Popup_Notice") || focused().starts_with("Popup_Gauge"))
      Popup::Focused()->OnOk();  // its space is downloaded first
    return isOn(SCENE_TYPE::CardDetail);
  }));
  game.settle();
  game.back();
  ASSERT_TRUE(game.runUntil([&] { return isOn(SCENE_TYPE::Inventory) && focused() == "Popup_Card_Info"; }));
  game.settle();
  game.tap("Popup_Card_Info/btnOk");
  game.settle();
  EXPECT_NE(game.dump(row), "") << "the list stands where it stood";
}
