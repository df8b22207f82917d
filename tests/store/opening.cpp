// How the player comes into the store, and out of it.
#include "app/uri_execute.h"
#include "tests/store/store_visit.h"
#include "tests/support/allocations.h"

using Tab = StorePopup::TYPE;

TEST(StoreOpening, showsWhatWasAskedFor) {
  StoreVisit game;
  auto open = [&](Tab tab, int16_t menu = -1) {
    return [&game, tab, menu] { StoreAssist::Open(tab, [&] { ++game.closed; }, {}, PaymentCategory::MAX, menu); };
  };
  auto follow = [&](const char* link) {
    return [&game, link] { UriExecuteControl::OpenUri(link, false, [&](auto) { ++game.closed; }); };
  };
  struct Case {
    std::function<void()> open;
    Tab shown;
    int16_t menu;
  } cases[] = {
      {open(Tab::NewBanner), Tab::NewBanner, 0},
      {open(Tab::Special), Tab::Special, 4000},
      {open(Tab::InvenExpand), Tab::InvenExpand, 9000},
      {open(Tab::BGStore), Tab::NewBanner, 0}, // there is none
      {open(Tab::Diamond, 3002), Tab::Headphone, 3002},
      {open(Tab::Diamond, 77), Tab::NewBanner, 0},
      {follow("zv://store?menu=3001"), Tab::RhythmPoint, 3001},
  };
  int visits = 0;
  for (auto& c : cases) {
    SCOPED_TRACE(visits);
    c.open();
    ASSERT_TRUE(game.runUntil([] { return StoreVisit::isInFront() && !LoadingIndicator::IsActive(); }));
    game.run(0.3);
    EXPECT_EQ(game.tab(), c.shown);
    EXPECT_EQ(int16_t(game.window()->CurrentSelectMenu()), c.menu);
    game.leave();
    EXPECT_EQ(game.closed, ++visits);
    EXPECT_FALSE(StoreAssist::IsViewingStore());
    game.expectRest();
  }
}

// Whoever opened it has hidden his screen: he hears of its end, whenever that is.
TEST(StoreOpening, withoutTheListOfBackgrounds) {
  StoreVisit game;
  for (bool isOpen : {false, true}) {
    SCOPED_TRACE(isOpen);
    game.closed = 0;
    if (isOpen) game.enter(Tab::Diamond);
    game.server.fault("Account.getMyLobbyBgList", "code -7002");
    StoreAssist::Open(Tab::Diamond, [&] { ++game.closed; });
    EXPECT_TRUE(game.runUntil([&] { return game.closed > 0; }));
    game.run(2);
    EXPECT_EQ(game.closed, 1 + isOpen);
    EXPECT_FALSE(StoreAssist::IsViewingStore());
    game.expectRest();
  }
}

// It went with its scene, in the middle of a question that nobody answers any more.
TEST(StoreOpening, afterItWasTornDown) {
  StoreVisit game;
  game.enter(Tab::Special);
  game.touch(16);
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("Popup_Store_Buy/btnOk").empty(); }));
  game.openScene(SceneControl::SceneId());
  game.run(1);
  EXPECT_FALSE(StoreAssist::IsViewingStore());
  game.enter(Tab::Special);
  game.touch(16);
  EXPECT_EQ(game.readAll(), "Store_Buy Reward Notice_1Btn ");
  game.leave();
  EXPECT_EQ(game.closed, 1);
}

TEST(StoreOpening, asksForLimitedCountsOnceAMinute) {
  StoreVisit game;
  auto asked = [&] {
    auto log = game.server.log();
    return std::ranges::count_if(log, [](auto& seen) { return seen.what == "Store.getLimitedBuyCount"; });
  };
  auto before = asked();
  for (int expected : {1, 1, 2}) {
    if (asked() - before != expected) game.step(61);
    game.enter(Tab::Headphone);
    game.leave();
    EXPECT_EQ(asked() - before, expected);
  }
}

// From the middle of a flow the player is led to another menu of the same window.
TEST(StoreOpening, twice) {
  StoreVisit game;
  game.enter(Tab::Diamond);
  auto window = game.window();
  game.enter(Tab::InvenExpand);
  EXPECT_EQ(game.window(), window);
  EXPECT_EQ(game.tab(), Tab::InvenExpand);
  EXPECT_EQ(Popup::OpenCount(), 1);
  game.leave();
  EXPECT_EQ(game.closed, 2);
}

// Ten times a second the window asks whether anything has changed.
TEST(StoreOpening, anOpenStoreAllocatesNothing) {
  StoreVisit game;
  auto allocated = [&] {
    auto before = allocations();
    game.run(5);
    return allocations() - before;
  };
  game.run(2);
  auto most = allocated() + 10;  // the game's own, and times that run down
  game.enter(Tab::NewBanner);
  for (auto tab : {Tab::Recommend, Tab::Diamond, Tab::CardPack, Tab::Special}) {
    game.show(tab);
    game.run(3);
    EXPECT_LE(allocated(), most) << int(tab);
  }
}
