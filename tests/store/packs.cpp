#include "cards/inventory_control.h"
#include "device/ads/ad_control.h"
#include "net/payment_category.h"
#include "net/time_control.h"
#include "store/packs/card_pack_preview_assist.h"
#include "store/packs/rules/preview_grid.h"
#include "store/packs/screens/card_pack_preview_popup.h"
#include "store/store_control.h"
#include "tests/store/store_visit.h"

namespace {

std::string textOf(const PreviewGrid& grid) {
  std::string text;
  for (auto& piece : grid.pieces)
    text += fmt::format("{}{} {},{}{}  ", "cGTL"[piece.kind], piece.number, piece.at.x, piece.at.y,
                        piece.hasLine ? " line" : "");
  return text + fmt::format("= {}", grid.height);
}

}  // namespace

// Three cards in a row, 10 wide and 100 high. Groups are 20 apart, themes 60. Over a row there are 5 to its group's
// emblem and 50 more to its theme's name; a line is 95 below the row's upper edge.
TEST(PackPreview, whereEverythingStands) {
  constexpr PreviewGrid::Measures measures{
      3, {10, 100},
       20, 60, 5, 50, -95, 1000
  };
  using enum CardBegins;
  struct Case {
    std::vector<CardBegins> cards;
    const char* expected;
  } cases[] = {
      {{},                                      "= 1000"                                                                    },
      {{Group, Nothing},                        "T1 0,55  G1 0,5  c0 0,0  c1 10,0  = 1000"                                  },
      {{Group, Nothing, Nothing, Nothing},      "T1 0,55  G1 0,5  c0 0,0  c1 10,0  c2 20,0  c3 0,-100  = 1100"              },
      {{Group, Theme, Nothing, Nothing, Theme}, // a full row doesn't leave an empty one behind it
       "T1 0,55  G1 0,5  c0 0,0  T2 0,-110 line  c1 0,-160  c2 10,-160  c3 20,-160  T3 0,-270 line  c4 0,-320  "
       "= 1320"                                                              },
      {{Group, Group},                          "T1 0,55  G1 0,5  c0 0,0  L1 0,-95  T2 0,-125  G2 0,-175  c1 0,-180  = 1180"},
  };
  for (auto& c : cases) EXPECT_EQ(textOf(PreviewGrid(c.cards, measures)), c.expected);
}

// What the server draws was to be seen before; a pack of a year holds less than the others.
TEST(PackPreview, showsWhatMayComeOut) {
  SignedInGame game;
  size_t former = 1e6;
  for (auto code : {1, 8}) {
    auto pack = CardStoreControl::Find(int16_t(code));
    auto kind = IsCardPackYear(pack->PaymentCat()) ? CardPackYearControl::Find(pack->CardPackCode()) : nullptr;
    auto cards = PreviewCards(CardControl::Map(), kind.get());
    EXPECT_LT(cards.size(), former);
    former = cards.size();
    game.player([](auto& player, auto&) { player.user["freeDiamond"] = 1000; });
    UserControl::SetFreeDiamond(1000);
    for (int round = 0; round < 3; round++)
      ASSERT_EQ(game.answerOf([&](auto done) {
        StoreControl::BuyCardPack(pack, [done](int32_t result, auto&&) { done(result); });
      }),
                1000);
    std::set<int64_t> codes;
    for (auto& card : cards) codes.insert(card->Code());
    game.player([&](standin::Player& player, auto&) {
      auto& all = player.list("cards", "all");
      for (size_t i = all.size() - 3 * size_t(pack->Quantity()); i < all.size(); i++)
        EXPECT_TRUE(codes.contains(standin::numberOf(all[i]["cardID"]))) << all[i].text();
    });
  }
}

TEST(PackPreview, groupsAndTheWayBack) {
  SignedInGame game;
  std::string told;
  auto open = [&] {
    CardPackPreviewAssist::Open({}, 0, 900002002, [&](bool isOk) { told += isOk ? "buy " : "back "; });
    game.run(1);
    return Popup::Focused().as<CardPackPreviewPopup>();
  };
  auto popup = open();
  ASSERT_TRUE(popup);
  auto shown = [&] {  // their groups
    std::set<std::string> emblems;
    for (auto& piece : popup->itemBase->children())
      if (piece->activeSelf()) emblems.insert(piece->name);
    return emblems;
  };
  double all = popup->itemScroll->content->rect().height;
  auto cards = PreviewCards(CardControl::Map(), nullptr);
  EXPECT_GT(cards.size(), 500u);
  EXPECT_LT(popup->itemBase->children().size(), 60u) << "only those near the view are made";
  EXPECT_TRUE(shown().contains("0"));

  popup->itemScroll->setNormalized({0, 0});
  game.run(0.5);
  EXPECT_TRUE(shown().contains(std::to_string(cards.size() - 1)));
  EXPECT_FALSE(shown().contains("0"));

  game.tap("Popup_CardPack_Preview/menuBase/1");
  game.run(0.5);
  EXPECT_LT(popup->itemScroll->content->rect().height, all / 3);
  EXPECT_TRUE(shown().contains("0")) << "it begins at its top";
  popup->itemScroll->setNormalized({0, 0});
  game.run(0.5);
  auto family = cards.front()->Group->MajorGroupCode();
  ASSERT_NE(family, 0);
  auto ofFamily = std::ranges::count(cards, family, [](auto& card) { return card->Group->MajorGroupCode(); });
  EXPECT_TRUE(shown().contains(std::to_string(ofFamily - 1))) << "all groups of the family are there";
  EXPECT_FALSE(shown().contains(std::to_string(ofFamily)));
  game.tap("Popup_CardPack_Preview/menuBase/0");
  game.run(0.5);
  EXPECT_EQ(popup->itemScroll->content->rect().height, all);

  game.tap("Popup_CardPack_Preview/btnX");
  game.run(0.5);
  open();
  game.tap("Popup_CardPack_Preview/btnOk");
  game.run(0.5);
  EXPECT_EQ(told, "back buy ");
}

// Whoever looks into a free pack before its time hears when it comes: the video would bring him nothing.
TEST(PackPreview, ofAFreePackThatWaits) {
  StoreVisit game;
  ADControl::SetData({
      {ADType::PremiumCardPack, true, TimeControl::CurrentTimeUnixMs(), 4}
  });
  game.enter(StorePopup::TYPE::CardPack);
  game.lookAt(CardStoreControl::FreePremiumCardPackCode);
  EXPECT_EQ(game.readAll(), "CardPack_Preview AdTime ");
}

TEST(PackPreview, oddsHaveAPage) {
  StoreVisit game;
  game.enter(StorePopup::TYPE::CardPack);
  game.tap("Popup_Store/ways/odds");
  auto isTold = [] {
    auto texts = findAll<Label>();
    return std::ranges::any_of(texts, [](auto& label) {
      return label->object()->activeInHierarchy() && label->text.find("equally likely") != std::string::npos;
    });
  };
  ASSERT_TRUE(game.runUntil(isTold, 60));
  game.back();
  game.run(1);
  EXPECT_FALSE(isTold());
  game.expectRest();
}
