/*
 * Turns times into text and back, to the whole second; ParseStamp reads what ToStamp writes.
 */
#include "store/rules/new_mark.h"

#include <charconv>

std::string ToStamp(DateTime time) {
  return fmt::format("{:04}/{:02}/{:02} {:02}:{:02}:{:02}", time.Year(), time.Month(), time.Day(), time.Hour(),
                     time.Minute(), time.Second());
}

DateTime ParseStamp(std::string_view text) {
  constexpr std::string_view separators = "// ::";
  std::array<int, 6> parts{};
  auto at = text.data(), end = at + text.size();
  for (size_t i = 0; i < parts.size(); i++) {
    auto [rest, error] = std::from_chars(at, end, parts[i]);
    bool isLast = i == separators.size();
    // After part i must stand separators[i], and after the sixth the text must end. Leading zeros
    // aren't required: "2024/5/31 9:7:0" is read too.
    if (error != std::errc() || (isLast ? rest != end : rest == end || *rest != separators[i])) return DateNone;
    at = isLast ? rest : rest + 1;
  }
  auto [year, month, day, hour, minute, second] = parts;
  // Six numbers needn't make a date; if the constructor throws for them, the answer is DateNone.
  try {
    return {year, month, day, hour, minute, second};
  } catch (const std::exception&) {
    return DateNone;
  }
}
