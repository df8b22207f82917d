#include "app/texts/date_text.h"

namespace {

std::optional<int> NumberFor(char letter, DateTime date) {
  switch (letter) {
    case 'y':
      return date.Year();
    case 'M':
      return date.Month();
    case 'd':
      return date.Day();
    case 'H':
      return date.Hour();
    case 'm':
      return date.Minute();
    case 's':
      return date.Second();
    default:
      return {};
  }
}

}  // namespace

std::string DateText(DateTime date, std::string_view pattern) {
  std::string text;
  while (!pattern.empty()) {
    char letter = pattern.front();
    size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
    auto number = NumberFor(letter, date);
    if (number && letter == 'y' && count == 2) *number %= 100;
    text += number ? fmt::format("{:0{}}", *number, std::min<size_t>(count, 4)) : std::string(count, letter);
    pattern.remove_prefix(count);
  }
  return text;
}
