#include "cards/rules/deck_layout.h"
#include "cards/screens/inventory_card_views.h"
#include "cards/screens/inventory_group_views.h"
#include "cards/screens/sort_view.h"
#include "tests/app/popup_stage.h"

// What the parts of the inventory's screen show of their records, and what they tell.

namespace {

struct InventoryViews : testing::Test {
  PopupStage stage;
  Headless& game = stage.game;

  template <class View>
  Ref<View> make(const char* fragment) {  // on a canvas
    auto view = stage.add(fragment);
    view->setParent(Object::findRoot("popup_root"));
    game.step();
    return view->get<View>();
  }
};

}  // namespace

TEST_F(InventoryViews, decksAreTurnedLikePages) {
  auto decks = make<InvenGroupView>("inventory/groups");
  std::vector<int32_t> arrived;
  decks->PageJumpComplete = [&](int32_t page) { arrived.push_back(page); };
  decks->SetData(5, [](auto& deck, int32_t page) { deck.name = fmt::format("group {}", page); });
  auto shown = [&] {
    game.run(0.5);
    EXPECT_EQ(decks->Scroller()->FirstVisible(), decks->Scroller()->LastVisible());
    return decks->Scroller()->FirstVisible();
  };
  EXPECT_EQ(shown(), 0);

  decks->JumpToDataIndex(-1, false);
  EXPECT_EQ(shown(), 4);
  EXPECT_EQ(arrived, std::vector<int32_t>());
  decks->MovePage(false, 5);
  EXPECT_EQ(shown(), 0);
  decks->MovePage(true, -1);
  EXPECT_EQ(shown(), 4);
  decks->JumpToDataIndex(2, true);
  EXPECT_EQ(shown(), 2);
  EXPECT_EQ(arrived, (std::vector<int32_t>{0, 4, 2}));

  game.drag({700, 250}, {200, 250}, 0.1);
  EXPECT_EQ(shown(), 3);
  EXPECT_EQ(arrived.back(), 3);
  game.setScreen(1560, 720);
  EXPECT_EQ(shown(), 3) << "the pages are wider now";

  decks->object()->setActive(false);
  decks->SetData(2, [](auto& deck, int32_t page) { deck.name = fmt::format("other {}", page); });
  decks->MovePage(false, 1);
  decks->object()->setActive(true);
  EXPECT_EQ(shown(), 0);
  EXPECT_NE(game.dump("groups/groupName").find("other 0"), std::string::npos);
}

TEST_F(InventoryViews, aDeckNamesItsCardsByTheirMembers) {
  auto decks = make<InvenGroupView>("inventory/groups");
  std::string heard;
  using Event = InvenGroupView::EVENT;
  for (auto event : {Event::Item, Event::AutoEquip, Event::SelectSubGroup, Event::Help, Event::Left, Event::Right,
                     Event::AllUnequip, Event::SelectTheme, Event::SelectMusic})
    decks->BindEvent(event, [&](int32_t key, const Value& clicked) {
      auto object = std::get_if<Ref<Object>>(&clicked);
      heard = fmt::format("{} {}", key, object ? (*object)->name : "");
    });
  decks->SetData(3, [](auto& deck, int32_t) {
    deck.memberCount = 3;
    deck.exposeArtistIndexList = {0, 2, 5};  // 1, 3 and 4 aren't shown
    deck.cardParams.resize(3);
    deck.selectSubGroupText = "Groups";
  });
  game.run(0.2);
  for (auto [button, expected] : {
           std::pair{"deck/5",         "0 5"             },
           {"autoEquip",      "1 autoEquip"     },
           {"selectSubGroup", "2 selectSubGroup"},
           {"helpButton",     "3 helpButton"    },
           {"left",           "4 "              },
           {"right",          "5 "              },
           {"allUnequip",     "6 allUnequip"    },
           {"themeEquip",     "7 themeEquip"    },
           {"selectMusic",    "8 selectMusic"   }
  }) {
    game.tap(std::string("groups/") + button);
    EXPECT_EQ(heard, expected);
  }
}

TEST_F(InventoryViews, aDeckHasAsManyPlacesAsTheScreenFills) {
  auto decks = make<InvenGroupView>("inventory/groups");
  EXPECT_EQ(decks->cellViewPrefab->Item()->cardButtonList.size(), placesInDeck);
  EXPECT_EQ(decks->cellViewPrefab->Item()->cardList.size(), placesInDeck);
}

TEST_F(InventoryViews, howACardCanBeEnhanced) {
  struct Case {
    bool isRCard, isMaxLevel, isEvent;
    const char* text;
    bool isPossible = true, isEventButton = false;
  } cases[] = {
      {false, true, false, "upgrade"},
      {false, true, true, "upgrade"},
      {false, false, true, "power up", true, true},
      {false, false, false, "power up"},
      {true, true, false, "finished", false},
      {true, true, true, "finished", false},
      {true, false, true, "rating up", true, true},
      {true, false, false, "rating up"},
  };
  auto view = make<InvenCardMainView>("inventory/main");
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("R {}, highest level {}, event {}", c.isRCard, c.isMaxLevel, c.isEvent));
    InvenCardMainView::Params params;
    params.isRCard = c.isRCard, params.isMaxLevel = c.isMaxLevel, params.isEvent = c.isEvent;
    params.maxLevelText = "finished", params.ratingupText = "rating up";
    params.upgradeText = "upgrade", params.powerupText = "power up";
    view->Refresh(params);
    auto& event = view->btnIntensifyEvent->button;
    EXPECT_EQ(event.gameObject->activeSelf(), c.isEventButton);
    EXPECT_NE(view->btnIntensify.gameObject->activeSelf(), c.isEventButton);
    EXPECT_EQ(c.isEventButton ? event.Text() : view->btnIntensify.Text(), c.text);
    EXPECT_EQ(view->btnIntensify.Interactable() || c.isEventButton, c.isPossible);
  }
}

TEST_F(InventoryViews, materialStandsOut) {
  auto strip = make<InvenCardView>("inventory/cards");
  strip->SetData(3, true, [](int32_t i) {
    CardSmallViewParams card;
    card.isMaterialCard = i == 1;
    return std::optional(card);
  });
  auto lit = [&] {
    std::string places;
    game.step();
    for (auto& cell : strip->Scroller()->object()->allInChildren<InvenCardCellView>())
      if (cell->lightImage->object()->activeSelf()) places += cell->object()->name;
    return places;
  };
  EXPECT_EQ(lit(), "1");
  strip->Refresh(false);
  EXPECT_EQ(lit(), "");
}

TEST_F(InventoryViews, cardsGrowWithTheirStrip) {
  auto cards = make<InvenCardView>("inventory/cards");
  cards->SetData(100, false, [](int32_t) { return CardSmallViewParams(); });
  auto list = cards->Scroller();
  auto visible = [&] {
    game.run(0.2);
    return list->LastVisible() - list->FirstVisible();
  };
  int before = visible();
  list->SetScrollPosition((list->ContentSize() - list->VisibleSize()) / 2);
  auto strip = cards->object();
  strip->setSizeDelta({strip->sizeDelta().x, 2 * strip->sizeDelta().y});
  EXPECT_LT(visible(), before);
  EXPECT_NEAR(list->FirstVisible(), 50 - visible() / 2, 2) << "it stays where it was";
}

TEST_F(InventoryViews, sortingTellsWhatIsTouched) {
  auto view = make<InvenSortView>("inventory/sort");
  std::string heard;
  for (int32_t event = 0; event <= int32_t(InvenSortView::EVENT::Prism); ++event)
    view->BindEvent(event, [&](int32_t key, const Value&) { heard += std::to_string(key); });
  view->Init(2, {"low", "high", "new"}, {"group", "material", "locked", "prism"});
  EXPECT_EQ(view->sortText->text, "new");
  game.tap("sort/btnSort");
  EXPECT_FALSE(view->IsOpened()) << "the scene opens it";
  view->Open(2, {false, true, false, false});
  for (auto button : {"group", "material", "lock", "prism", "btnSort", "high"}) game.tap(std::string("sort/") + button);
  EXPECT_EQ(heard,
            "05678"
            "1"
            "3");
  EXPECT_FALSE(view->IsOpened());
  EXPECT_EQ(view->sortText->text, "high");
}
