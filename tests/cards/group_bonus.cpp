/*
 * Writes decks as short texts, turns them into DeckFacts and compares the resulting grade, theme
 * level and bonus with worked numbers. deckOf() parses the text; bonusOf() sends the deck through
 * AverageOfDeck, GradeOfAverage, ThemesOfDeck and MemberCountBonus and gathers their results in
 * one Bonus. A test may change the preferred theme, the active members or hasIssueArtists between
 * the two.
 */
#include "cards/rules/group_bonus.h"

#include "tests/support/test.h"

namespace {

// "A1 B2 - S3! R1*": grade and theme of each place; -: empty, !: a card that isn't shown, *: of an issue artist.
DeckFacts deckOf(std::string_view cards) {
  DeckFacts deck;
  std::istringstream words{std::string(cards)};
  for (std::string word; words >> word;) {
    // The place is added before the word is looked at, so "-" leaves an empty one that still
    // counts in activeMembers. "S3!" becomes theme 3 with value 4, not shown.
    auto& card = deck.slots.emplace_back();
    if (word == "-") continue;
    card = DeckCard{.theme = word[1] - '0',
                    .gradeValue = float(std::string_view("CBASR").find(word[0]) + 1),
                    .isView = !word.ends_with('!'),
                    .isIssueArtist = word.ends_with('*')};
  }
  deck.activeMembers = int32_t(deck.slots.size());
  deck.isEnabled = [](int32_t theme) { return theme < 9; };
  return deck;
}

// As the demo's tables have them: averages up to 1.5 are C, up to 2.5 B, ...
const std::vector<Shared<CardGradeBonusData>>& grades() {
  static const auto rows = [] {
    std::vector<Shared<CardGradeBonusData>> all;
    for (int16_t grade = 0; grade < 5; ++grade) {
      auto& row = all.emplace_back(std::make_shared<CardGradeBonusData>());
      row->code = grade;
      // -1 marks an open end, below C and above R; B reaches from 1.5 to 2.5.
      row->minGradeValue = grade ? float(grade) + 0.5f : -1;
      row->maxGradeValue = grade < 4 ? float(grade) + 1.5f : -1;
    }
    return all;
  }();
  return rows;
}

struct Bonus {
  std::string grade;
  int32_t matching, themeLevel, value, extra;
  bool operator==(const Bonus&) const = default;
  friend void PrintTo(const Bonus& b, std::ostream* out) {
    *out << fmt::format("{} F={} level {}: {} + {}", b.grade, b.matching, b.themeLevel, b.value, b.extra);
  }
};

Bonus bonusOf(const DeckFacts& deck) {
  // The first entry is for one matching card: five of them get 2 percent, and 2 percent of 80 is
  // 1.6, rounded to 2.
  constexpr float percent[] = {0, 0, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
  auto average = AverageOfDeck(deck);
  int16_t grade = average ? GradeOfAverage(*average, grades(), -1) : int16_t(-1);
  auto themes = ThemesOfDeck(deck);
  // Level 3 with grade C gives 30 + 50 = 80. Without a grade, grade is -1 and adds nothing, so
  // four cards of five still get 20 for their theme.
  int32_t value = themes.level * 10 + (grade + 1) * 50;
  return {grade < 0 ? "none" : std::string(1, "CBASR"[grade]), themes.matching, themes.level, value,
          MemberCountBonus(themes.matching, value, percent)};
}

}  // namespace

TEST(GroupBonus, ofDecks) {
  struct Case {
    const char* cards;
    Bonus expected;
    int32_t preferred = -1, hidden = 0;
    bool hasIssueArtists = false;
  } cases[] = {
      {"- - - - -", {"none", 0, 0, 0, 0}},
      {"C1 C1 C1 C1 -", {"none", 4, 2, 20, 0}},
      {"C1 C1 C1 C1 C1", {"C", 5, 3, 80, 2}},
      {"A1 A1 A1 A1 B2", {"A", 4, 2, 170, 2}},
      {"S1 S2 S1 S2 S3", {"S", 2, 1, 210, 0}, 2},
      {"S1 S2 S1 S2 S3", {"S", 1, 0, 200, 0}, 3},
      {"S1 S2 S1 S2 S3", {"S", 2, 1, 210, 0}, 99}, // that theme is disabled
      {"S9 S9 S9 S2 S3", {"S", 1, 0, 200, 0}}, // and so is this one
      {"R1 R1 R1 R1 R1", {"R", 5, 3, 280, 6}},
      {"S1 S1 S1 S2* S3!", {"S", 5, 3, 230, 5}, -1, 0, true},
      {"S1 S1 S1 S2 S3!", {"S", 3, 1, 210, 0}},
      {"S1! S1! S1! S1! S1!", {"none", 0, 0, 0, 0}},
      {"A1 B1 A1 B1", {"B", 4, 3, 130, 1}},
      {"- R1 R1 R1 R1 R1 R1", {"R", 6, 3, 280, 8}, -1, 1},
      {"R1 R1 R1 R1 R1 R1 R1 R1 R1 R1 R1 R1 R1", {"R", 13, 3, 280, 28}},
      {"S1* S1* S1 S2! S2!", {"R", 5, 3, 280, 6}, -1, 3, true}, // no more than the highest level
      {"R1!", {"none", 0, 0, 0, 0}, -1, 1}, // nobody is active
  };
  for (auto& c : cases) {
    auto deck = deckOf(c.cards);
    deck.preferredTheme = c.preferred;
    // Hidden places lower what the average is divided by: six R cards and one empty hidden place
    // still give 30 / 6 = 5, an R.
    deck.activeMembers -= c.hidden;
    deck.hasIssueArtists = c.hasIssueArtists;
    EXPECT_EQ(bonusOf(deck), c.expected) << c.cards;
  }
}

TEST(GroupBonus, cardsForEachThemeLevel) {
  // Of 1 to 14 members; level 1, 2 and 3.
  constexpr int32_t needed[][3] = {
      {1, 1,  1 },
      {1, 2,  2 },
      {1, 2,  3 },
      {2, 3,  4 },
      {2, 4,  5 },
      {2, 4,  6 },
      {3, 5,  7 },
      {3, 6,  8 },
      {3, 6,  9 },
      {4, 7,  10},
      {4, 8,  11},
      {4, 8,  12},
      {5, 9,  13},
      {5, 10, 14}
  };
  for (size_t members = 1; members <= std::size(needed); ++members)
    for (size_t cards = 1; cards <= members; ++cards) {
      DeckFacts deck;
      deck.slots.resize(members);
      for (size_t i = 0; i < cards; ++i) deck.slots[i] = DeckCard{.theme = 7};
      deck.activeMembers = int32_t(members);
      deck.isEnabled = [](int32_t) { return true; };
      auto& row = needed[members - 1];
      // A third, two thirds and all of the members, rounded up, are needed: for 7 these are 3, 5
      // and 7, so 5 cards reach level 2.
      auto level = std::ranges::count_if(row, [&](int32_t count) { return count <= int32_t(cards); });
      EXPECT_EQ(ThemesOfDeck(deck).levels.at(7), level) << cards << " of " << members;
    }
}

TEST(GroupBonus, aGapInTheGradesKeepsTheFormerOne) {
  // No row fits, so the grade given as the last argument is returned.
  EXPECT_EQ(GradeOfAverage(2, {}, 3), 3);
  EXPECT_EQ(MemberCountBonus(5, 100, {}), 0) << "percentages that couldn't be read";
}
