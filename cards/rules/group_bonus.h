#pragma once
#include "data/records/cards.h"

// What the cards of a deck bring into a play together: the better they are, and the more of them share a theme.

struct DeckCard {
  int32_t theme = 0;
  float gradeValue = 0;
  bool isView = true;          // its theme counts
  bool isIssueArtist = false;  // counts for any theme
};

struct DeckFacts {
  std::vector<std::optional<DeckCard>> slots;  // one for each member of the group
  int32_t activeMembers = 0;                   // who can have a card
  bool hasIssueArtists = false;
  int32_t preferredTheme = -1;  // goes first when several themes have as many cards
  int32_t maxThemeLevel = 3;
  std::function<bool(int32_t theme)> isEnabled;
};

struct DeckThemes {
  int32_t theme = -1;                 // that most cards share; -1: none
  int32_t matching = 0;               // how many do
  int32_t level = 0;                  // of the deck
  std::map<int32_t, int32_t> levels;  // that the cards of each theme have
};
DeckThemes ThemesOfDeck(const DeckFacts&);

// The average of a complete deck, over the active members; none for an incomplete one.
std::optional<float> AverageOfDeck(const DeckFacts&);
// `former`: what it stays when no row takes the average.
int16_t GradeOfAverage(float average, std::span<const Shared<CardGradeBonusData>>, int16_t former);

// By how many members match. `percent`: one for each number of members, from 1; the last one holds for more.
int32_t MemberCountBonus(int32_t matching, int32_t gradeBonus, std::span<const float> percent);
