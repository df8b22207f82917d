/*
 * Tests which cards are listed and in what order, which may be sold, and which serve as material
 * at what chance. Made is the short form of a card that make() turns into a CardItem, and textOf()
 * reduces a list to its ids, so an expected order fits in one string. The tests of the list and of
 * the recommendation share the cards in owned, so a change there shifts the expectations of both.
 */
#include "cards/rules/card_list.h"

#include "cards/rules/materials.h"
#include "cards/rules/selling.h"
#include "tests/cards/player_with_cards.h"

using enum CardGrade;

namespace {

constexpr int64_t leader = 9;

struct Made {
  int64_t id;
  // Except for material, the last three digits are the artist and those before them the theme:
  // 802001 is artist 1 in theme 802.
  int32_t code;
  CardGrade grade;
  int16_t level;
  enum { Free, Equipped, Locked } state = Free;
};
Shared<CardItem> make(const Made& card) {
  return std::make_shared<CardItem>(Card{.objectID = card.id,
                                         .level = card.level,
                                         .cardID = card.code,
                                         .grade = card.grade,
                                         .isEquip = card.state == Made::Equipped,
                                         .isLock = card.state == Made::Locked});
}

// Artist 1 to 5 are group 1; 1804001 is a prism card of artist 1, and 1 and 2 are material.
const Made owned[] = {
    {1, 802001, C, 1, Made::Equipped},
    {2, 803001, R, 1},
    {3, 804001, B, 5},
    {4, 1804001, A, 2},
    {5, 802002, A, 2, Made::Locked},
    {6, 1804003, A, 3, Made::Locked},
    {7, 804006, C, 1}, // of another group
    {8, 804001, C, 5},
    {leader, 803006, S, 1},
    {10, 2, C, 1},
    {11, 1, C, 1},
    {12, 803001, C, 5},
};

int32_t unusable() {  // a card of an artist who isn't shown any more
  // The iterator is dereferenced at once, so the table has to hold at least one such card.
  return std::ranges::find_if(CardControl::Map(), [](auto& each) { return !each.second->IsCardUseType(); })->first;
}

std::string textOf(std::span<const Shared<CardItem>> cards) {
  std::string text;
  for (auto& card : cards) text += fmt::format("{} ", card->ObjectID());
  return text;
}

}  // namespace

TEST(CardList, whatItHolds) {
  PlayerWithCards game;
  OrderedMap<int64_t, Shared<CardItem>> cards;
  for (auto& card : owned) cards.Add(card.id, make(card));
  // These raw pointers go into the cases, so cards has to keep its items until the loop is done.
  auto at = [&](int64_t id) { return cards.Find(id)->get(); };
  // For the C card only C cards at level 5 and material are left, 12, 8, 10 and 11; for the R card
  // not even material is.
  auto top = make({20, 803001, C, 5}), topOfR = make({21, 803001, R, 99});
  using enum EXTRACT_TYPE;
  using enum SORT_TYPE;
  struct Case {
    const char* what;
    // Without a sort the leader 9 and the equipped 1 come first, then grade, level and code rise:
    // 7 is C at level 1, 12 and 8 are C at level 5 with 803001 before 804001, and B, A and R
    // follow. Material closes the list.
    CardListWish wish;
    // HighGrade reverses grade and level but keeps the leader in front. Newest and an unknown sort
    // go by id and give the leader no special place. Material stays last in all of them.
    std::string expected;
  } cases[] = {
      {"all",                            {.type = All},                                           "9 1 7 12 8 3 5 4 6 2 10 11 "},
      {"the best first",                 {.type = All, .sort = HighGrade},                        "9 2 6 5 4 3 12 8 1 7 11 10 "},
      {"the newest first",               {.type = All, .sort = Newest},                           "12 9 8 7 6 5 4 3 2 1 11 10 "},
      {"an unknown order",               {.type = All, .sort = SORT_TYPE(7)},                     "1 2 3 4 5 6 7 8 9 12 10 11 "},
      {"of a group",                     {.type = All, .groupCode = 1},                           "1 12 8 3 5 4 6 2 10 11 "    },
      {"material first",                 {.type = All, .groupCode = 1, .isMaterialFirst = true},  "10 11 1 12 8 3 5 4 6 2 "    },
      {"locked first",                   {.type = All, .groupCode = 1, .isLockFirst = true},      "5 6 1 12 8 3 4 2 10 11 "    },
      {"material and locked first",
       {.type = All, .groupCode = 1, .isMaterialFirst = true, .isLockFirst = true},
       "10 11 5 6 1 12 8 3 4 2 "                                                                                               },
      {"prism cards",                    {.type = All, .isPrismOnly = true},                      "4 6 10 11 "                 },
      {"prism cards, locked first",      {.type = All, .isLockFirst = true, .isPrismOnly = true}, "6 4 10 11 "                 },
      {"no prism card",                  {.type = All, .groupCode = 2, .isPrismOnly = true},      "10 11 "                     },
      {"of an artist",                   {.type = Artist, .card = at(1), .artistCode = 1},        "12 8 3 4 2 "                },
      {"of an artist without a card",    {.type = Artist, .artistCode = 1},                       "1 12 8 3 4 2 "              },
      {"of nobody",                      {.type = Artist},                                        ""                           },
      {"for a card",                     {.type = Material, .card = at(2)},                       "9 7 12 8 3 4 10 11 "        },
      {"for a card, of its group",       {.type = Material, .card = at(2), .groupCode = 1},       "12 8 3 4 10 11 "            },
      {"for a card at its top level",    {.type = Material, .card = top.get()},                   "12 8 10 11 "                },
      {"for an R card at its top level", {.type = Material, .card = topOfR.get()},                ""                           },
      {"for no card",                    {.type = Material},                                      ""                           },
  };
  // One list serves all cases, so ListCards has to replace what the case before left in it.
  std::vector<Shared<CardItem>> list;
  // The group and prism filters let material pass, while a list by artist has none. Material for
  // card 2 leaves out 2 itself, the equipped 1 and the locked 5 and 6, but still shows the leader.
  for (auto& c : cases) {
    c.wish.leaderCard = leader;
    ListCards(cards, c.wish, list);
    EXPECT_EQ(textOf(list), c.expected) << c.what;
  }
  EXPECT_TRUE(IsMaterialFor(*make({20, unusable(), C, 1}), *at(2))) << "it only fits no deck";
}

TEST(Selling, whatKeepsACard) {
  PlayerWithCards game;
  // The widest sale used here. What it still leaves out is barred, is material, fits no deck or is
  // above grade A.
  const BulkSale most{.maxGrade = A, .maxLevel = 99, .limitedTheme = true, .isPrism = true};
  struct Case {
    const char* what;
    Made card;
    SaleBar bar;
    // An empty sale takes C at level 1 but not B or level 2, nor a prism card or a limited theme.
    // For a prism card limitedTheme isn't enough, it needs isPrism.
    BulkSale sale;
    bool isInBulk;
  } cases[] = {
      {"any",                  {1, 803001, C, 1},                 SaleBar::None,     {},                     true },
      {"equipped",             {1, 803001, C, 1, Made::Equipped}, SaleBar::Equipped, most,                   false},
      {"locked",               {1, 803001, C, 1, Made::Locked},   SaleBar::Locked,   most,                   false},
      {"the leader",           {leader, 803001, C, 1},            SaleBar::Leader,   most,                   false},
      {"material",             {1, 1, C, 1},                      SaleBar::None,     most,                   false},
      {"too good",             {1, 803001, S, 1},                 SaleBar::None,     most,                   false},
      {"good enough",          {1, 803001, A, 5},                 SaleBar::None,     most,                   true },
      {"a higher grade",       {1, 803001, B, 1},                 SaleBar::None,     {},                     false},
      {"a higher level",       {1, 803001, C, 2},                 SaleBar::None,     {},                     false},
      {"a prism card",         {1, 1804001, C, 1},                SaleBar::None,     {.limitedTheme = true}, false},
      {"a prism card as well", {1, 1804001, C, 1},                SaleBar::None,     most,                   true },
      {"of a limited theme",   {1, 805001, C, 1},                 SaleBar::None,     {},                     false},
      {"of one as well",       {1, 805001, C, 1},                 SaleBar::None,     {.limitedTheme = true}, true },
      {"that fits no deck",    {1, unusable(), C, 1},             SaleBar::None,     most,                   false},
  };
  for (auto& c : cases) {
    auto card = make(c.card);
    // The bar tells only why a single card can't be sold. Material and a card that fits no deck
    // have none, yet stay out of a bulk sale.
    EXPECT_EQ(WhyNotSold(*card, leader), c.bar) << c.what;
    EXPECT_EQ(IsInBulkSale(*card, c.sale, leader), c.isInBulk) << c.what;
  }
}

TEST(Materials, chances) {
  PlayerWithCards game;
  auto card = make({1, 803001, C, 1}), material = make({2, 1, C, 1});
  struct Case {
    // An event of 1 leaves the rate alone, and 200 counts like two tries: a rate of 30 gives 1 -
    // 0.7 x 0.7 = 0.51, so 51.00. With 150 the power is 1.5: 1 - 0.95^1.5 is about 7.405 percent,
    // cut to 7.40.
    double rate, event;
    float chance;
  } cases[] = {
      {5,  1,   5.00f },
      {20, 1,   19.99f}, // a hundredth is lost on the way
      {30, 1,   30.00f},
      {5,  150, 7.40f },
      {20, 200, 35.99f},
      {30, 200, 51.00f},
      {60, 300, 93.60f},
      {0,  200, 0     },
  };
  for (auto& c : cases) EXPECT_EQ(MaterialChance(*card, c.rate, c.event), c.chance) << c.rate << " " << c.event;
  // Material gets nothing from the event and loses its fraction, so 12.5 becomes 12.
  EXPECT_EQ(MaterialChance(*material, 12.5, 200), 12);

  // A limit belongs to the category below it: 10 is still 0, 10.01 is 1, and anything above the
  // last limit is 3.
  for (auto [average, category] : {
           std::pair(0., 0), {10,    0},
             {10.01, 1},
             {30,    1},
             {50,    2},
             {51,    3}
  })
    EXPECT_EQ(ChanceCategory(average, {10, 30, 50}), category) << average;
}

TEST(Materials, recommended) {
  PlayerWithCards game;
  // The cards are offered in the order of owned, so the order expected below is the function's own
  // work.
  std::vector<Shared<CardItem>> listed;
  for (auto& card : owned)
    if (card.state == Made::Free) listed.push_back(make(card));
  // The number caps the list, and the leader 9 is skipped even when 99 leaves room. With the flag,
  // material 11 and 10 come first and use up two of the five places; without it they come last,
  // behind the R card.
  EXPECT_EQ(textOf(RecommendMaterials(listed, 5, false, leader)), "7 12 8 3 4 ");
  EXPECT_EQ(textOf(RecommendMaterials(listed, 5, true, leader)), "11 10 7 12 8 ");
  EXPECT_EQ(textOf(RecommendMaterials(listed, 1, false, leader)), "7 ");
  EXPECT_EQ(textOf(RecommendMaterials(listed, 99, false, leader)), "7 12 8 3 4 2 11 10 ");
  EXPECT_EQ(textOf(RecommendMaterials({}, 5, false, leader)), "");
}
