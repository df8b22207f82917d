/*
 * Checks the order of cards, the decks that go with equipped cards, the marks of new cards and the
 * lists of groups. The inventory is static and shared, so each test makes its PlayerWithCards
 * first, and later steps of a test build on what earlier ones left there. Made-up cards belong to
 * the inventory only after AddCardList. The random tests have fixed seeds, so a failure comes back
 * at the same round.
 */
#include <random>

#include "cards/rules/card_order.h"
#include "foundation/collections/sort.h"
#include "tests/cards/player_with_cards.h"
#include "wallet/player_choices.h"

using Inventory = InventoryControl;
using enum CardGrade;

namespace {

Shared<CardItem> madeUp(int64_t id, int32_t code, CardGrade grade, int16_t level, int16_t score = 0) {
  return std::make_shared<CardItem>(
      Card{.objectID = id, .score = score, .level = level, .cardID = code, .grade = grade});
}

std::string newOnes() {
  std::string text;
  for (auto& [id, card] : Inventory::CardMap())
    if (card->IsNew) text += fmt::format("{} ", card->CardID());
  return text;
}

// A family reads as its entry's code followed by its members, such as "1:1:2"; a group without one
// is just "5".
std::string displayed() {
  std::string text;
  for (auto& entry : Inventory::DisplayGroupList()) {
    text += fmt::format("{}", entry->Code());
    for (auto& deck : entry->SubGroupList) text += fmt::format(":{}", deck->Code());
    text += " ";
  }
  return text;
}

}  // namespace

TEST(CardOrder, ofTwo) {
  PlayerWithCards game;
  constexpr int64_t leader = 9;
  auto usual = madeUp(5, 802001, A, 3, 50);
  // Each number is the sign of comparing the usual card, id 5, with the other. A twin with id 4
  // gives 0 in both grade orders, which ignore age, but not in the other two. The leader goes
  // first in both grade orders in spite of its grade C, as its id is passed in.
  struct Case {
    const char* what;
    Shared<CardItem> other;
    int best, newest, high, low;  // -1: the usual one goes first
  } cases[] = {
      {"itself", usual, 0, 0, 0, 0},
      {"a better grade", madeUp(6, 802001, S, 1, 50), 1, 1, 1, -1},
      {"a lower level", madeUp(4, 802001, A, 2, 50), -1, -1, -1, 1},
      {"a prism card", madeUp(6, 1804001, A, 3, 50), 1, 1, -1, -1},
      {"the same, older", madeUp(4, 802001, A, 3, 50), 1, -1, 0, 0},
      {"another theme", madeUp(6, 803001, A, 3, 50), -1, 1, -1, -1},
      {"the leader", madeUp(leader, 802001, C, 1), -1, 1, 1, 1},
      {"material", madeUp(6, 1, C, 1), -1, 1, 1, -1},
  };
  auto sign = [](int32_t order) { return (order > 0) - (order < 0); };
  for (auto& c : cases) {
    EXPECT_EQ(sign(CompareBest(*usual, *c.other)), c.best) << c.what;
    EXPECT_EQ(sign(CompareWithNewest(*usual, *c.other)), c.newest) << c.what;
    EXPECT_EQ(sign(CompareWithHighGrade(*usual, *c.other, leader)), c.high) << c.what;
    EXPECT_EQ(sign(CompareWithLowGrade(*usual, *c.other, leader)), c.low) << c.what;
  }
}

TEST(CardOrder, randomListsWithLeaderAndMaterials) {
  PlayerWithCards game;
  std::mt19937 random(1);
  auto between = [&](int least, int most) { return least + int(random() % uint32_t(most - least + 1)); };
  constexpr int32_t codes[] = {1, 2, 802001, 803001, 1804001};
  for (int round = 0; round < 50; ++round) {
    Inventory::CardItems cards;
    // Ids run down to 1 and there are at least two cards, so the leader with id 2 is always among
    // them; it may even be a material.
    for (int i = between(2, 120); i > 0; --i)
      cards.push_back(madeUp(i, codes[size_t(between(0, 4))], CardGrade(between(0, 4)), int16_t(between(1, 5))));
    for (auto compare : {&CompareWithHighGrade, &CompareWithLowGrade}) {
      // The second order sorts the result of the first, not a fresh list.
      StableSort(cards, [compare](auto& l, auto& r) { return compare(*l, *r, 2); });
      EXPECT_EQ(cards.front()->ObjectID(), 2) << "the leader";
    }
  }
}

// Two thousand changes, each also done to a plain list of who is equipped.
TEST(Decks, staysWhatItsCardsSay) {
  PlayerWithCards game;
  std::mt19937 random(7);
  constexpr int32_t group = 1;
  Inventory::CardItems cards;
  for (auto& card : Inventory::Cards())
    if (card->Card->GroupCode() == group) cards.push_back(card);
  // Ten themes with five artists each add 50 cards, whose id equals their code, such as 802001.
  for (int32_t theme = 802; theme < 812; ++theme)
    for (int32_t artist = 1; artist <= 5; ++artist)
      cards.push_back(madeUp(theme * 1000 + artist, theme * 1000 + artist, CardGrade(random() % 5), 1));
  Inventory::AddCardList(cards);

  std::map<int32_t, int64_t> equipped;  // by artist
  for (auto& card : cards)
    if (card->IsEquip()) equipped[card->Card->ArtistCode()] = card->ObjectID();
  for (int i = 0; i < 2000; ++i) {
    auto deck = Inventory::FindToGroupItem(group);
    auto& card = cards[random() % cards.size()];
    int32_t artist = card->Card->ArtistCode();
    switch (random() % 8) {
      case 0:
        deck->UnequipCard(card, false);
        // The artist's place is emptied even if another card of that artist was in it.
        equipped.erase(artist);
        break;
      case 1:
        card->Raw->grade = CardGrade(random() % 5);
        card->SetAccount(card->Raw);
        deck->BonusCheck(card->Card->ThemeCode());
        break;
      default:
        deck->EquipCard(card, false);
        equipped[artist] = card->ObjectID();
    }
    for (auto& each : cards) {
      auto of = equipped.find(each->Card->ArtistCode());
      bool isEquipped = of != equipped.end() && of->second == each->ObjectID();
      // The card's own flag and the deck's slot at the artist's index are two records of one fact
      // and have to agree after each change.
      ASSERT_EQ(each->IsEquip(), isEquipped) << i;
      ASSERT_EQ(deck->CardItemList[size_t(each->Card->Artist->Index())] == each, isEquipped) << i;
    }
    if (i % 100) continue;
    // Of equal themes the one that was touched last counts, so both are asked about the same.
    deck->BonusCheck(802);
    // The deck that was changed step by step has to read the same as the one OpenGroup() makes
    // from the cards; this is compared at every hundredth change.
    auto before = game.deck(group);
    Inventory::OpenGroup();
    Inventory::FindToGroupItem(group)->BonusCheck(802);
    ASSERT_EQ(game.deck(group), before) << i;
  }
}

TEST(Inventory, whatIsNew) {
  PlayerWithCards game;
  EXPECT_EQ(Inventory::CardMapCount(),
            int32_t(std::ranges::count_if(Inventory::CardMap(), [](auto& each) { return each.second->IsNew; })))
      << "on a new device, all";
  Inventory::HideNewMark();
  EXPECT_EQ(newOnes(), "");

  Inventory::AddCardList({madeUp(7, 802001, C, 1)});
  EXPECT_EQ(newOnes(), "802001 ");
  Inventory::Open();  // the tutorial does so, without a new list
  EXPECT_EQ(newOnes(), "802001 ");
  EXPECT_TRUE(Inventory::FindToCardItem(7));

  // A recovered purchase brings a card once more.
  auto card = Inventory::FindToCardItem(7);
  // The known id 7 adds no entry; card, fetched before, then shows grade B, so the existing object
  // is updated in place.
  int32_t count = Inventory::CardMapCount();
  Inventory::AddCardList({madeUp(7, 802001, B, 4)});
  EXPECT_EQ(Inventory::CardMapCount(), count);
  EXPECT_EQ(card->Grade(), B);

  // All marks go first, so the one that comes back is due to the broken entry.
  Inventory::HideNewMark();
  UserControl::Prefs::SetString("card_3", "three");  // a broken entry counts as not seen
  Inventory::CardListCompare();
  EXPECT_EQ(newOnes(), fmt::format("{} ", Inventory::Cards()[3]->CardID()));

  game.signIn();  // another player on this device
  EXPECT_FALSE(Inventory::FindToCardItem(7));
  EXPECT_NE(newOnes(), "");
}

TEST(Inventory, oneStrangeCardIsLeftOut) {
  PlayerWithCards game;
  int32_t count = Inventory::CardMapCount();
  game.player([](auto& player, auto&) {
    player.list("cards", "all")
        .push_back(Json::Object{
            {"objectID", 8 },
            {"cardID",   77},
            {"grade",    9 }
    });
  });
  // The list as a whole is still accepted, and the count stays the same once Open() has run.
  EXPECT_EQ(game.answerOf([](auto done) { Inventory::GetCardList(done); }), 1000);
  Inventory::Open();
  EXPECT_EQ(Inventory::CardMapCount(), count);
}

TEST(Inventory, listsOfGroups) {
  PlayerWithCards game;
  using enum GroupSortType;
  // Debut order turns the entries round but not the members within a family, hence 6:6:7 both
  // ways. byGroups with favourites leaves just these, often played groups go by count (8 with 7,
  // then 5 with 3), and a forced update ignores the settings.
  struct Case {
    GroupSortType type;
    bool isFavoriteFirst, byGroups, isForced;
    const char* expected;
  } cases[] = {
      {GROUP_DEBUT_DATE_OLD, false, false, false, "1:1:2 3:3:4 5 6:6:7 8 9 10 11 12 "},
      {GROUP_DEBUT_DATE,     false, false, false, "12 11 10 9 8 6:6:7 5 3:3:4 1:1:2 "},
      {GROUP_DEBUT_DATE_OLD, true,  false, false, "5 9 1:1:2 3:3:4 6:6:7 8 10 11 12 "},
      {GROUP_DEBUT_DATE_OLD, true,  true,  false, "5 9 "                             },
      {FILTER_OFTEN_PLAY,    false, false, false, "8 5 "                             },
      {GROUP_DEBUT_DATE,     true,  true,  true,  "1:1:2 3:3:4 5 6:6:7 8 9 10 11 12 "},
  };
  GroupControl::InitFavoriteLocalData();
  GroupControl::SetFavoriteList({5, 9});
  GroupControl::SetWorldOftenPlayCountList({
      {5,  3},
      {8,  7},
      {77, 1}
  });
  for (auto& c : cases) {
    LoginControl::GroupSorting.Set(int32_t(c.type));
    LoginControl::IsFavoriteSort.Set(c.isFavoriteFirst);
    LoginControl::SortType.Set(c.byGroups);
    Inventory::UpdateDisplayGroupList(c.isForced);
    EXPECT_EQ(displayed(), c.expected);
  }

  // The selected group is a real one, also within a family.
  Inventory::SetSelectedGroupCode(4);
  // Group 4 is the second member of the second entry, so both indexes are 1.
  int32_t index = 0, subIndex = 0;
  EXPECT_EQ(Inventory::GetCurrentGroup(index, subIndex), 1);
  EXPECT_EQ(subIndex, 1);
  Inventory::SetCurrentGroup(0, -1);
  EXPECT_EQ(Inventory::SelectedGroupCode(), 1);
  Inventory::SetCurrentGroup(1, -1);
  EXPECT_EQ(Inventory::SelectedGroupCode(), 4) << "where the player was in that family";
  Inventory::SetSelectedGroupCode(13);  // nobody of it is shown
  EXPECT_EQ(Inventory::SelectedGroupCode(), 1);

  // The first group isn't on display.
  GroupControl::Find(1)->isUnExposeAllCard = GroupControl::Find(2)->isUnExposeAllCard = true;
  // Groups 1 and 2 are the whole first family, so it leaves the list and the current group falls
  // to the first entry that remains.
  Inventory::UpdateDisplayGroupList(true);
  Inventory::GetCurrentGroup(index, subIndex);
  EXPECT_EQ(std::pair(index, subIndex), std::pair(0, 0));
}
