/*
 * Picks the group of a theme whose members are shown, by counting the different artists that the
 * player owns of each.
 */
#include "cards/rules/theme_group.h"

int32_t GroupShownFor(const CardControl::DataList& theme, const Shared<CardControl::Data>& mainCard,
                      const CardControl::DataList& owned) {
  auto isOfTheme = [&](auto& card) { return std::ranges::find(theme, card) != theme.end(); };
  if (isOfTheme(mainCard)) return mainCard->GroupCode();
  std::map<int32_t, std::set<int32_t>> artists;  // by group
  // The empty entries let a group without owned cards win, too: on a tie, the lowest group code is
  // taken.
  for (auto& card : theme) artists[card->GroupCode()];
  for (auto& card : owned)
    if (isOfTheme(card)) artists[card->GroupCode()].insert(card->ArtistCode());
  auto most = std::ranges::max_element(artists, {}, [](auto& group) { return group.second.size(); });
  return most == artists.end() ? -1 : most->first;
}
