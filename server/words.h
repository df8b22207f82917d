#pragma once
#include "net/enums.h"

namespace standin {

// What the server writes, in both languages that it speaks. A single text stands for both: what a player wrote, or the
// code of a text of the game.
struct Words {
  std::string_view korean, english;

  constexpr Words(std::string_view inKorean, std::string_view inEnglish) : korean(inKorean), english(inEnglish) {}
  template <std::convertible_to<std::string_view> Text>
  constexpr Words(const Text& both) : korean(both), english(both) {}

  constexpr std::string_view in(Language language) const { return language == Language::koKR ? korean : english; }
};

}  // namespace standin
