#include "cards/rules/group_bonus.h"

namespace {

using Count = std::pair<int32_t, int32_t>;  // theme, cards

// In the order in which the deck meets them.
std::vector<Count> CountThemes(const DeckFacts& deck) {
  std::vector<Count> counts;
  for (auto& card : deck.slots) {
    if (!card || !card->isView) continue;
    auto known = std::ranges::find(counts, card->theme, &Count::first);
    if (known == counts.end()) known = counts.insert(known, {card->theme, 0});
    ++known->second;
  }
  return counts;
}

// `counts` is sorted, the most first.
Count DeckTheme(const std::vector<Count>& counts, const DeckFacts& deck) {
  bool isTie = counts.size() > 1 && counts[0].second == counts[1].second;
  if (isTie && deck.isEnabled(deck.preferredTheme)) {
    auto preferred = std::ranges::find(counts, deck.preferredTheme, &Count::first);
    if (preferred != counts.end()) return *preferred;
  }
  return counts.front();
}

// How many cards of one theme each level takes: 2, 4 and 5 of 5 members.
int32_t CardThemeLevel(int32_t count, const DeckFacts& deck) {
  int32_t level = 0;
  for (int32_t i = 0; i < deck.maxThemeLevel; ++i)
    level += int32_t(std::ceil(float(deck.activeMembers) / float(deck.maxThemeLevel) * float(i + 1))) <= count;
  return level;
}

}  // namespace

DeckThemes ThemesOfDeck(const DeckFacts& deck) {
  DeckThemes themes;
  if (deck.activeMembers < 1) return themes;
  auto counts = CountThemes(deck);
  std::erase_if(counts, [&](auto& count) { return !deck.isEnabled(count.first); });
  std::ranges::stable_sort(counts, std::greater(), &Count::second);
  if (counts.empty()) return themes;

  std::tie(themes.theme, themes.matching) = DeckTheme(counts, deck);
  if (deck.hasIssueArtists)
    for (auto& card : deck.slots)
      if (card && ((card->isIssueArtist && card->theme != themes.theme) || !card->isView))
        counts.front() = {themes.theme, ++themes.matching};

  // Cards that count for any theme can be more than the active members.
  float level = std::floor(float(deck.maxThemeLevel) / float(deck.activeMembers) * float(themes.matching));
  themes.level = std::min(int32_t(level), deck.maxThemeLevel);
  for (auto& [theme, count] : counts) themes.levels.emplace(theme, CardThemeLevel(count, deck));
  return themes;
}

std::optional<float> AverageOfDeck(const DeckFacts& deck) {
  size_t filled = 0, unviewed = 0;
  float sum = 0;
  for (auto& card : deck.slots) {
    if (!card) continue;
    ++filled;
    unviewed += !card->isView;
    sum += card->gradeValue;
  }
  bool isComplete = filled == size_t(deck.activeMembers) || filled == deck.slots.size();
  if (!isComplete || unviewed == deck.slots.size() || deck.activeMembers < 1) return std::nullopt;
  return sum / float(deck.activeMembers);
}

int16_t GradeOfAverage(float average, std::span<const Shared<CardGradeBonusData>> rows, int16_t former) {
  int16_t grade = former;
  for (auto& row : rows) {
    if (!row->minGradeValue || !row->maxGradeValue) continue;
    bool isAbove = *row->minGradeValue < average || *row->minGradeValue == -1;
    bool isBelow = average <= *row->maxGradeValue || *row->maxGradeValue == -1;
    if (isAbove && isBelow) grade = row->code;
  }
  return grade;
}

int32_t MemberCountBonus(int32_t matching, int32_t gradeBonus, std::span<const float> percent) {
  if (percent.empty()) return 0;
  auto index = size_t(std::clamp<int32_t>(matching - 1, 0, int32_t(percent.size()) - 1));
  return int32_t(percent[index] * 0.01f * float(gradeBonus) + 0.5f);
}
