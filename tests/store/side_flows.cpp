// What the store's window leads to beside purchases, and what may keep the player from one.
#include "cards/inventory_control.h"
#include "content/local_paths.h"
#include "device/ads/ad_control.h"
#include "device/audio/bgm_player.h"
#include "device/kits/purchases.h"
#include "device/kits/stand_ins.h"
#include "lobby/backgrounds/my_lobby_assist.h"
#include "net/manifest.h"
#include "net/version.h"
#include "store/products/free_diamond_store_control.h"
#include "store/screens/store_items.h"
#include "store/store_control.h"
#include "tests/store/store_visit.h"
#include "tests/store/tables.h"
#include "tests/support/server_clock.h"
#include "wallet/mail/message_control.h"
#include "wallet/user_items.h"

namespace {

using Tab = StorePopup::TYPE;

struct SideFlows : testing::Test {
  StoreVisit game;
  SideFlows() { StandIns::Set("purchase", "paid"); }
  ~SideFlows() { StandIns::Clear(); }

  void setRoom(int32_t places) {  // of the card inventory; so many are free
    int32_t count = InventoryControl::CardMapCount() + places;
    game.player([&](auto& player, auto&) { player.user["maxCardInvenCount"] = count; });
    UserControl::SetCardInvenMaxCount(count);
  }
  void noRoomForTheCardsOf(PaymentCategory ticket, int16_t menu);
  void videoAgainIn(int64_t seconds) {
    ADControl::SetData({
        {ADType::Lobby, true, TimeControl::CurrentTimeUnixMs() - 4 * 3'600'000 + seconds * 1000, 4}
    });
  }
};

}  // namespace

// Only a price in diamonds is held against the diamonds.
TEST_F(SideFlows, aPackageWithWhatThePlayerHas) {
  struct Case {
    int16_t code;
    int32_t diamonds;
    const char* told;
    Tab after;
    int64_t bought;
  } cases[] = {
      {1,  10,  "Store_Buy Reward_Notice ", Tab::Recommend, 1}, // for money
      {13, 10,  "Store_Buy ",               Tab::Diamond,   0},
      {13, 200, "Store_Buy Reward_Notice ", Tab::Recommend, 1},
  };
  game.enter(Tab::Recommend);
  for (auto& c : cases) {
    SCOPED_TRACE(c.diamonds);
    game.setDiamonds(c.diamonds);
    game.show(Tab::Recommend);
    game.server.fault("Store.checkDuplicateItem",
                      R"(code 1000 {"result":{"isAvailableToPurchase":false,"items":[{"profileCode":1}]}})");
    game.touch(c.code);
    EXPECT_EQ(game.readAll().substr(0, strlen(c.told)), c.told);
    EXPECT_EQ(game.tab(), c.after);
    EXPECT_EQ(StoreControl::FindCount(c.code), c.bought);
  }
}

TEST_F(SideFlows, noRoomForCards) {
  setRoom(0);
  game.enter(Tab::CardPack);
  auto requests = game.server.log().size();
  game.touch(1);
  EXPECT_EQ(game.readAll(), "Store_Buy Notice_1Btn ");
  EXPECT_EQ(game.tab(), Tab::InvenExpand);
  EXPECT_EQ(game.server.log().size(), requests);
}

// How many cards a ticket brings, is known when the group is.
void SideFlows::noRoomForTheCardsOf(PaymentCategory kind, int16_t menu) {
  setRoom(1);
  game.enter(Tab::Special);
  game.show(menu);
  auto items = findAll<SpecialStoreItem>();
  auto ticket = std::ranges::find_if(items, [kind](auto& item) {
    auto product = item->GetParam() ? SpecialStoreControl::Find(item->GetParam()->code) : nullptr;
    return product && product->PaymentCat() == kind;
  });
  ASSERT_NE(ticket, items.end());
  game.tap((*ticket)->useButton->object());
  ASSERT_TRUE(game.runUntil([&] { return !game.dump("Popup_ChangeGroup/itemBase/2").empty(); }));
  game.run(0.5);
  game.tap("Popup_ChangeGroup/itemBase/2");
  game.run(0.5);
  EXPECT_EQ(game.dump("Popup_Store/btnX"), "") << "the store makes room";
  EXPECT_EQ(game.readAll(), "Notice_1Btn ");
  EXPECT_EQ(game.tab(), Tab::InvenExpand);
}

TEST_F(SideFlows, noRoomForTheCardsOfAnArtistTicket) { noRoomForTheCardsOf(PaymentCategory::SELECT_ARTIST, 4001); }
TEST_F(SideFlows, noRoomForTheCardsOfAGroupTicket) { noRoomForTheCardsOf(PaymentCategory::SELECT_GROUP, 4002); }

// A package isn't kept back: its cards wait in the mailbox, which is marked, and the player is told.
TEST_F(SideFlows, cardsOfAPackageComeByMail) {
  constexpr int16_t withCards = 2;
  setRoom(0);
  auto mails = [&] {
    size_t count = 0;
    game.player([&](auto& each, auto&) { count = each.list("postBox", "messages").size(); });
    return count;
  };
  auto before = mails();
  ASSERT_EQ(game.answerOf([](auto done) { MessageControl::GetMessageList(true, done); }), 1000);
  MessageControl::MessageListSaveForClient();  // he has seen those before
  game.enter(Tab::Recommend);
  game.touch(withCards);
  EXPECT_EQ(game.readAll(), "Store_Buy Inventory_Full Reward Notice_1Btn ");
  EXPECT_EQ(mails(), before + 1);
  EXPECT_TRUE(MessageControl::IsNewMark());
}

TEST_F(SideFlows, videos) {
  VersionControl::SetIsDateOfBirth(true);
  StandIns::Set("platform", "desktop");  // which has none: they count as watched
  struct Case {
    int64_t againIn;  // seconds
    const char *reward, *told;
  } cases[] = {
      {2,    "",           "Notice_2Btn Reward "},
      {0,    "code -9004", "Notice_2Btn "       },
      {7200, "",           "AdTime "            },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.told);
    videoAgainIn(c.againIn);
    game.enter(Tab::NewBanner);
    if (*c.reward) game.server.fault("Promotion.provideAdminReward", c.reward);
    game.tap("Popup_Store/btnAd");
    EXPECT_EQ(game.readAll(), c.told);
    game.leave();
  }
}

TEST_F(SideFlows, packsForAVideo) {
  VersionControl::SetIsDateOfBirth(true);
  StandIns::Set("platform", "desktop");
  struct Case {
    int16_t code;
    const char *reward, *told;
    int32_t cards;
  } cases[] = {
      {900, "code -9004", "Video_1Btn ",          0},
      {900, "",           "Video_1Btn Card_Get ", 1},
      {901, "",           "Video_1Btn Card_Get ", 1},
  };
  ADControl::SetData({
      {.code = ADType::NormalCardPack,  .isEnable = true, .coolTimeHour = 2},
      {.code = ADType::PremiumCardPack, .isEnable = true, .coolTimeHour = 2}
  });
  CardStoreControl::SortDisplayList();
  game.enter(Tab::CardPack);
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.code, c.reward));
    game.show(c.code == 900 ? StoreMenuControl::Cardpack2001 : StoreMenuControl::Cardpack2000);
    if (*c.reward) game.server.fault("Promotion.provideAdminReward", c.reward, 1);
    auto cards = InventoryControl::CardMapCount();
    touchProduct(game, c.code, "adButton");
    EXPECT_EQ(game.readAll(), c.told);
    EXPECT_EQ(game.tab(), Tab::CardPack);
    EXPECT_EQ(InventoryControl::CardMapCount(), cards + c.cards);
  }
}

// Where the page of offers isn't known, its button opens the usual one.
TEST_F(SideFlows, offerwalls) {
  VersionControl::SetIsDateOfBirth(true);
  ADControl::SetData({
      {.code = ADType::Offerwall, .isEnable = true}
  });
  ADControl::CreateOfferwallPlacement();
  auto shown = [&] {  // the regional one has a page of its own
    game.run(0.5);
    game.tap("Wall/Close");
    game.readAll();
    bool isRegional = !StandIns::Calls("pageWall").empty() && StandIns::Calls("pageWall").back() == "open";
    StandIns::Clear();
    return isRegional ? "regional" : "usual";
  };
  game.enter(Tab::Diamond);
  game.tap("Popup_Store/btnAdOfferwall");
  EXPECT_STREQ(shown(), "usual");
  EXPECT_EQ(game.tab(), Tab::Diamond);
  game.leave();

  preferences().setText("flwjswjdqh", "KR");
  FreeDiamondStoreData usual, regional;
  usual.code = 5, regional.code = 9;
  usual.offerwallType = "Basic";
  regional.offerwallType = "Regional";
  openTable(std::vector{usual, regional});
  FreeDiamondStoreControl::Open();
  game.enter(Tab::Diamond);
  game.tap("Popup_Store/btnAdOfferwall");
  game.run(0.5);
  ASSERT_EQ(game.tab(), Tab::FreeDiamond);
  game.touch(9);
  EXPECT_STREQ(shown(), "regional");
  game.touch(5);
  EXPECT_STREQ(shown(), "usual");
}

// Five cards and one more don't fit into five places. How many a group brings is known when it has been chosen.
TEST_F(SideFlows, ticketsNeedRoom) {
  struct Case {
    int16_t menu;
    PaymentCategory category;
    const char* told;
    Tab after;
  } cases[] = {
      {4000, PaymentCategory::SELECT_CARD,   "Notice_1Btn ", Tab::InvenExpand},
      {4001, PaymentCategory::SELECT_ARTIST, "Notice_1Btn ", Tab::InvenExpand},
      {4002, PaymentCategory::SELECT_GROUP,  "ChangeGroup ", Tab::Special    },
  };
  setRoom(5);
  game.enter(Tab::Special);
  for (auto& c : cases) {
    SCOPED_TRACE(c.menu);
    for (auto& ticket : SpecialStoreControl::DisplayList()) {
      if (ticket->PaymentCat() != c.category) continue;
      ticket->model = std::make_shared<SpecialStoreData>(*ticket->model);  // all tests share the demo's rows
      ticket->model->quantity = 5;
      ticket->model->bonusQuantity = 1;
      UserControl::AddSelectCardCount(c.category, ticket->ItemDetailCode(), 3);
    }
    game.show(c.menu);
    auto items = findAll<SpecialStoreItem>();
    auto ticket = std::ranges::find_if(items, [](auto& item) { return item->object()->activeInHierarchy(); });
    ASSERT_NE(ticket, items.end());
    game.tap((*ticket)->useButton->object());
    EXPECT_EQ(game.readAll("btnX"), c.told);
    EXPECT_EQ(game.tab(), c.after);
  }
}

TEST_F(SideFlows, artistPacks) {
  game.enter(Tab::Diamond);
  int told = 0;
  for (auto [touched, isInFront] : {
           std::pair(ArtistPackItem::TYPE::StorePopup, true), {ArtistPackItem::TYPE::StoreBuyPopup, false}
  }) {
    StoreAssist::OnClickArtistPackDetail(1, touched, [&] { ++told; });
    ASSERT_TRUE(game.runUntil([&] { return !game.dump("Popup_Store_Detail/previewBtn").empty(); }));
    game.run(0.5);
    game.tap("Popup_Store_Detail/btnOk");
    game.run(0.5);
    EXPECT_EQ(game.isInFront(), isInFront);
    game.window()->Show();
  }
  StoreAssist::OnClickArtistPackDetail(77, ArtistPackItem::TYPE::StoreBuyPopup, [&] { ++told; });
  EXPECT_EQ(told, 3) << "who waits for it isn't left alone";

  StoreAssist::OnClickArtistPackEquip(1);  // it can't be installed
  game.readAll();
}

TEST_F(SideFlows, nothingToShow) {
  moveClock(game, std::chrono::days(4));  // the offers for everybody have begun
  game.enter(Tab::Diamond);
  ServerManifest::Current().probabilityUrl = "";
  game.tap("Popup_Store/ways/odds");
  game.run(0.5);
  EXPECT_TRUE(game.isInFront());
  game.tap("Popup_Store/specials");
  game.tapOn("Popup_PopupListStore/btnX");  // the offers for new players
  game.tapOn("Popup_PopupListStore/btnX");  // and those for everybody
  game.readAll();
  EXPECT_EQ(game.tab(), Tab::Diamond);
}

TEST_F(SideFlows, moreAboutProducts) {
  game.enter(Tab::Special);
  for (auto& item : findAll<SpecialStoreItem>())
    if (item->object()->activeInHierarchy()) {
      item->OnDetail();
      break;
    }
  EXPECT_EQ(game.readAll(), "Notice_1Btn ");
  EXPECT_EQ(game.tab(), Tab::Special);
}

// An item is used on another screen: the store goes with the one that it was opened from.
TEST_F(SideFlows, usesAnItemAtOnce) {
  game.enter(Tab::Special);
  game.touch(16);
  EXPECT_EQ(game.readAll("btnUse"), "Store_Buy Reward ");
  game.run(2);
  EXPECT_EQ(SceneControl::SceneId(), SCENE_TYPE::Inventory);
  EXPECT_FALSE(StoreAssist::IsViewingStore());
  EXPECT_FALSE(BgmPlayer::IsPlaying(AssetControl::BGM_SHOP));
}

// The large store only turns to what the player lacks; coins aren't sold there.
TEST_F(SideFlows, aBackgroundThatIsTooDear) {
  struct Case {
    PaymentCategory category;
    const char* told;
    Tab after;
  } cases[] = {
      {PaymentCategory::DIAMOND,      "",      Tab::Diamond    },
      {PaymentCategory::RHYTHM_POINT, "",      Tab::RhythmPoint},
      {PaymentCategory::QUARVCOIN,    "back1", Tab::Special    },
  };
  game.enter(Tab::Special);
  auto& offer = *LobbyBgStoreDataControl::Find(1)->model;
  auto before = offer;  // all tests share the demo's rows
  offer.price = 1'000'000;
  for (auto& c : cases) {
    SCOPED_TRACE(int(c.category));
    game.show(Tab::Special);
    offer.paymentCategory = int16_t(c.category);
    std::string told;
    game.window()->Hide();
    auto below =
        ViewControl::OpenNoticePopup(std::make_shared<PopupParams>(), [](bool) { StoreVisit::window()->Show(); });
    game.run(0.5);
    MyLobbyAssist::MyLobbyStoreBuyPopup([&](bool is) { told += is ? "hide1" : "hide0"; },
                                        [&](bool is) {
                                          told += is ? "back1" : "back0";
                                          below->Close();
                                        },
                                        below, 1, false);
    game.tapOn("Popup_Store_Buy/btnOk");
    game.run(1);
    EXPECT_EQ(told, c.told);
    EXPECT_EQ(game.tab(), c.after);
    game.expectRest();
  }
  offer = before;
}
