#include "events/hub/rules/ticket_cards.h"

namespace {

struct Needs {
  bool card = false, theme = false, artist = false;
  bool operator==(const Needs&) const = default;
};
constexpr Needs needs[] = {
    // by ColumnType
    {},
    {},
    {.card = true},
    {.theme = true},
    {.artist = true},
    {.card = true, .theme = true},
    {.card = true, .artist = true},
    {.theme = true, .artist = true},
    {.card = true, .theme = true, .artist = true},
    {}
};

bool Has(const std::vector<int32_t>& codes, int32_t code) { return std::ranges::count(codes, code) > 0; }

}  // namespace

std::optional<ColumnType> ColumnsOf(bool hasGroups, bool hasCards, bool hasThemes, bool hasArtists) {
  Needs named{hasCards, hasThemes, hasArtists};
  if (named != Needs{}) return ColumnType(std::ranges::find(needs, named) - std::begin(needs));
  return hasGroups ? std::optional(ColumnType::Group) : std::nullopt;
}

bool IsOffered(ColumnType type, const GroupViewCode& group) {
  auto& need = needs[size_t(type)];
  return (!need.card || !group.CardCode.empty()) && (!need.theme || !group.ThemeCode.empty()) &&
         (!need.artist || !group.ArtistCode.empty());
}

bool IsAllowed(ColumnType type, const GroupViewCode& group, const CardControl::Data& card) {
  auto& need = needs[size_t(type)];
  return (!need.card || Has(group.CardCode, card.Code())) && (!need.theme || Has(group.ThemeCode, card.ThemeCode())) &&
         (!need.artist || Has(group.ArtistCode, card.ArtistCode()));
}

std::vector<CardControl::DataList> ByTheme(const CardControl::DataList& cards) {
  std::vector<CardControl::DataList> themes;
  std::map<int32_t, size_t> places;
  for (auto& card : cards) {
    auto [place, isNew] = places.try_emplace(card->ThemeCode(), themes.size());
    if (isNew) themes.emplace_back();
    themes[place->second].push_back(card);
  }
  for (auto& theme : themes) std::ranges::stable_partition(theme, [](auto& card) { return !card->IsPrism(); });
  return themes;
}
