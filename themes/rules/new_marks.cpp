#include "themes/rules/new_marks.h"

std::vector<int16_t> NewLiveThemeCards(std::span<const int16_t> owned, std::span<const int16_t> seen) {
  if (seen.empty()) return {owned.begin(), owned.end()};
  auto unseen = std::ranges::find_if(owned, [&](int16_t code) { return std::ranges::count(seen, code) == 0; });
  return unseen == owned.end() ? std::vector<int16_t>() : std::vector{*unseen};
}
