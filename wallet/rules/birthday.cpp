#include "wallet/rules/birthday.h"

#include "foundation/string.h"

std::optional<DateTime> ToBirthday(const std::string& typed, DateTime today) {
  bool isDigits = typed.size() == 8 && typed.find_first_not_of("0123456789") == typed.npos;
  if (!isDigits) return {};
  auto part = [&](size_t start, size_t length) { return std::stoi(typed.substr(start, length)); };
  if (part(0, 4) < 1900) return {};
  try {
    DateTime birthday(part(0, 4), part(4, 2), part(6, 2));
    return birthday <= today ? std::optional(birthday) : std::nullopt;
  } catch (const std::out_of_range&) {  // no such day
    return {};
  }
}

bool IsOlderThan12(DateTime birthday, DateTime today) { return today.Year() - birthday.Year() > 12; }
