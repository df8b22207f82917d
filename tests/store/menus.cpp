#include "store/products/card_store_control.h"
#include "store/products/diamond_store_control.h"
#include "store/products/recommend_store_control.h"
#include "store/products/store_menu_control.h"
#include "store/products/store_news_control.h"
#include "store/screens/store_menu_list_view.h"
#include "store/store_popup.h"
#include "tests/store/tables.h"

namespace {

using Menus = StoreMenuControl;
using Page = StorePopup::TYPE;

StoreMenuData menu(int16_t code, int16_t group, Page page, int16_t place = 0) {
  StoreMenuData row;
  row.code = code, row.tabGroup = group, row.storeType = int16_t(page), row.orderIndex = place;
  row.unLock = true;
  return row;
}

struct StoreMenus : testing::Test {
  GameWithServer game;
  int64_t now = TimeControl::CurrentTimeMs();

  StoreMenus() {
    forget();
    openTable(std::vector{
        menu(102, 1, Page::Recommend, 2),
        menu(100, 1, Page::Recommend, 1),
        menu(2000, 2, Page::CardPack),
        menu(0, 0, Page::NewBanner),
    });
    auto here = product<RecommendStoreData>(1, 102), soon = product<RecommendStoreData>(2, 100);
    soon.timeStartAt = now + 2000, soon.timeEndAt = now + 6000;
    openTable(std::vector{here, soon});
    openTable(std::vector{product<CardStoreData>(1, 2000)});
    RecommendStoreControl::Open();
    CardStoreControl::Open();
    Menus::Open();
  }
  ~StoreMenus() {
    forget();
    for (auto close :
         {&Menus::Close, &RecommendStoreControl::Close, &CardStoreControl::Close, &StoreNewsControl::Close})
      close();
  }

  static void forget() {  // the first menus, which would lead the store of the next test
    openTable(std::vector<StoreMenuData>());
    Menus::Open();
  }

  static std::string codesOf(const Menus::List& list) {
    std::string codes;
    for (auto& menu : list) codes += fmt::format("{} ", menu->Code());
    return codes;
  }
  static std::string codesOf(const Menus::Codes& firsts) {
    std::string codes;
    for (auto& [key, code] : firsts) codes += fmt::format("{}:{} ", key, code);
    return codes;
  }
};

}  // namespace

TEST_F(StoreMenus, showWhatHasProducts) {
  EXPECT_EQ(codesOf(Menus::DisplayListAll()), "102 2000 0 ");
  EXPECT_TRUE(Menus::IsUpdateDisplayList().empty());
  game.run(3);
  EXPECT_EQ(Menus::IsUpdateDisplayList(), std::vector<int16_t>{1});
  Menus::UpdateDisplayListAll();
  Menus::UpdateDisplayList(1);
  EXPECT_EQ(codesOf(Menus::DisplayList()), "100 102 ");
  game.run(4);
  EXPECT_FALSE(Menus::HasChildStoreItem(int32_t(Page::Recommend), 100))
      << "its last product was sold for some time only";
}

TEST_F(StoreMenus, linksLeadToTheFirstOfTheGroup) {
  auto tab = [](int16_t menu) { return Ports::StoreMenuControl_FirstTab(menu); };
  EXPECT_EQ(tab(100), Page::Recommend);
  EXPECT_EQ(tab(2000), Page::CardPack);
  EXPECT_EQ(tab(1), std::nullopt);
}

TEST_F(StoreMenus, keepTheOrderOfTheirHeaders) {
  EXPECT_EQ(codesOf(Menus::MapTapGroup()), "1:102 2:2000 0:0 ") << "as the table has them, whatever their places";
  openTable(std::vector{
      menu(0, 0, Page::NewBanner),
      menu(100, 1, Page::Recommend),
      menu(102, 1, Page::Recommend),
      menu(3000, 3, Page::Diamond),
  });
  Menus::Open();
  EXPECT_EQ(codesOf(Menus::MapTapGroup()), "1:102 0:0 3:3000 ") << "a menu that is gone leads no group";
  EXPECT_FALSE(Menus::HasParentsStoreItem(3000));
  EXPECT_TRUE(Menus::HasParentsStoreItem(100)) << "only the first of its type is asked";
}

// Without a look at it a menu stays new; afterwards only what has come since is.
TEST_F(StoreMenus, tellWhatIsNew) {
  struct Step {
    double wait;
    bool isOnlyCheck, isNew;
  } steps[] = {
      {0,   true,  true },
      {0,   true,  true },
      {0,   false, true },
      {0,   true,  false},
      {1.5, true,  false},
      {1.5, true,  true },
      {0,   false, true },
      {0,   false, false},
  };
  for (auto& step : steps) {
    game.run(step.wait);
    RecommendStoreControl::UpdateDisplayList();
    EXPECT_EQ(Menus::CheckNewMark(100, step.isOnlyCheck), step.isNew) << &step - steps;
  }
  EXPECT_TRUE(preferences().has("Recommand100"));
}

TEST_F(StoreMenus, bannersComeAndGo) {
  auto shown = menu(100, 1, Page::Recommend), coming = menu(102, 1, Page::Recommend), forever = shown;
  for (auto row : {&shown, &coming, &forever}) row->bannerContentsKR = row->bannerContentsUS = "http://localhost/a.png";
  shown.timeStartAt = forever.timeStartAt = now - 1;
  shown.timeEndAt = now + 2000;
  coming.timeStartAt = now + 1000, coming.timeEndAt = now + 9000;
  forever.code = 101;
  openTable(std::vector{shown, coming, forever});
  Menus::Open();
  EXPECT_EQ(codesOf(Menus::DisplayList_ForBanner()), "100 101 ");
  EXPECT_TRUE(Menus::Find(100)->BannerImagePath());
  auto changed = [] {
    std::string codes;
    for (int16_t code : {100, 101, 102})
      if (Menus::IsUpdateDisplayList_ForBanner(code)) codes += fmt::format("{} ", code);
    return codes;
  };
  EXPECT_EQ(changed(), "");
  game.run(1.5);
  EXPECT_EQ(changed(), "102 ");
  game.run(1);
  EXPECT_EQ(changed(), "100 102 ");
  EXPECT_FALSE(Menus::Find(100)->BannerImagePath());
}

namespace {

struct MenuColumn : StoreMenus {
  Ref<StoreMenuListView> column;
  std::string told;  // what the player has chosen

  MenuColumn() {
    auto object = Layouts::make("dev/store", SceneControl::SceneObject())->find("menu");
    object->setActive(true);
    column = object->get<StoreMenuListView>();
    column->OnMenuSelected = [this](StoreMenuListView::EVENT event, const Shared<Menus::Data>& menu) {
      told += fmt::format("{}{} ", event == StoreMenuListView::EVENT::ParentStoreMenu ? "header:" : "", menu->Code());
    };
    column->UpdateMenuItems();
    column->RefreshItems(true);
    game.run(1);
  }
  std::string marks(const std::string& path) {  // of a header, or of an entry below it
    auto item = column->menu->object()->find(path);
    std::string shown;
    for (auto* mark : {"newMark", "freeMark", "eventMark"}) {
      auto part = item->find(mark) ? item->find(mark) : item->find(fmt::format("head/{}", mark));
      if (part->activeSelf()) shown += mark[0];
    }
    return shown;
  }
  size_t entries(const std::string& header) {
    return column->menu->object()->find(header + "/childItemGroup")->children().size();
  }
};

}  // namespace

TEST_F(MenuColumn, tellsOnlyWhatThePlayerChose) {
  game.tap("menu/content/1");
  game.run(1);
  EXPECT_EQ(told, "header:102 ");
  column->RefreshMenuItem(2, true);
  column->RefreshChildMenu(2, 2000, true);
  game.run(1);
  EXPECT_EQ(told, "header:102 ") << "what code chooses isn't told";
}

TEST_F(MenuColumn, marksWhatIsNewAndAnnounced) {
  EXPECT_EQ(marks("1"), "n");
  EXPECT_EQ(marks("2/childItemGroup/2000"), "n");
  Menus::Find(102)->data->badgeIcon = int16_t(StoreMunuBadgeType::EVENT);
  column->RefreshItems(false);
  column->RefreshItems(false);  // all of it has been seen
  EXPECT_EQ(marks("1"), "e");
  EXPECT_EQ(marks("1/childItemGroup/102"), "e");
  EXPECT_EQ(marks("2"), "");
}

TEST_F(MenuColumn, aGroupGainsAMenu) {
  EXPECT_EQ(entries("1"), 1u);
  game.run(2);
  auto changed = Menus::IsUpdateDisplayList();
  Menus::UpdateDisplayListAll();
  column->RefreshMenuList(changed);
  game.run(0.1);
  EXPECT_EQ(entries("1"), 2u);
  EXPECT_EQ(marks("1"), "n");
  EXPECT_EQ(marks("1/childItemGroup/100"), "n");
}

TEST_F(MenuColumn, freeDiamondsComeFirstInOneRegion) {
  openTable(std::vector{menu(3000, 3, Page::Diamond, 1), menu(3004, 3, Page::FreeDiamond, 0)});
  openTable(std::vector{product<DiamondStoreData>(1, 3000)});
  DiamondStoreControl::Open();
  Menus::Open();
  column->UpdateMenuItems();
  const std::string region = "flwjswjdqh";
  for (auto [name, first] : {
           std::pair("KR", "header:3004 "), {"EN", "header:3000 "}
  }) {
    preferences().setText(region, name);
    told.clear();
    game.tap("menu/content/3");
    game.run(1);
    EXPECT_EQ(told, first) << name;
    game.tap("menu/content/2");  // closes it
    game.run(1);
  }
  preferences().remove(region);
  DiamondStoreControl::Close();
}
