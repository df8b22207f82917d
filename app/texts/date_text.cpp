/*
 * Turns a date into text by walking the pattern once from left to right. DateText copies quoted
 * stretches as they are and cuts the rest into runs of one repeated character; Part turns each run
 * into text, with its length choosing between number, short name and full name. The language is
 * read once per call: Korean has its own forms for months, weekdays and the halves of the day, and
 * other languages get the English words.
 */
#include "app/texts/date_text.h"

#include "app/texts/locale.h"

namespace {

constexpr std::string_view months[] = {"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view days[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
constexpr std::string_view koreanDays[] = {"일", "월", "화", "수", "목", "금", "토"};

std::string Month(int month, size_t letters, bool isKorean) {
  if (isKorean) return letters > 3 ? fmt::format("{}월", month) : std::to_string(month);
  // Months count from 1, so March is 3 and stands at index 2. Anything outside 1 to 12 would read
  // beyond the table.
  auto name = months[size_t(month - 1)];
  return std::string(letters > 3 ? name : name.substr(0, 3));
}
// Unlike months, days count from 0 for Sunday: day 1 with four letters is "Monday", or "월요일" in
// Korean.
std::string Weekday(int day, size_t letters, bool isKorean) {
  if (isKorean) return fmt::format("{}{}", koreanDays[size_t(day)], letters > 3 ? "요일" : "");
  return std::string(letters > 3 ? days[size_t(day)] : days[size_t(day)].substr(0, 3));
}
// The digits are a least width, filled with zeros: 7 is "7" for one digit and "07" for two or
// more, while 12 stays "12" for one.
std::string Number(int number, size_t digits) { return fmt::format("{:0{}}", number, std::min<size_t>(digits, 2)); }

std::string Part(DateTime date, char kind, size_t count, bool isKorean) {
  switch (kind) {
    case 'y':
      return count > 2 ? fmt::format("{:04}", date.Year()) : Number(date.Year() % 100, count);
    case 'M':
      return count > 2 ? Month(date.Month(), count, isKorean) : Number(date.Month(), count);
    case 'd':
      return count > 2 ? Weekday(date.DayOfWeek(), count, isKorean) : Number(date.Day(), count);
    case 'H':
      return Number(date.Hour(), count);
    case 'h':
      // Maps 0 to 23 onto 12, 1 to 11: hour 0 gives 11 % 12 + 1 = 12, and hour 13 gives 24 % 12 +
      // 1 = 1.
      return Number((date.Hour() + 11) % 12 + 1, count);
    case 'm':
      return Number(date.Minute(), count);
    case 's':
      return Number(date.Second(), count);
    case 't':
      return isKorean ? (date.Hour() < 12 ? "오전" : "오후") : (date.Hour() < 12 ? "AM" : "PM");
    default:
      // Characters with no meaning come back as often as they stood there. The bytes of a longer
      // UTF-8 letter pass through here too and join up again in the result.
      return std::string(count, kind);
  }
}

}  // namespace

std::string DateText(DateTime date, std::string_view pattern) {
  bool isKorean = LocaleControl::LanguageCode() == Language::koKR;
  std::string text;
  for (size_t i = 0; i < pattern.size();) {
    if (pattern[i] == '\'') {
      // Without a closing quote the rest of the pattern is taken as quoted, and i then lies past
      // the end, which stops the loop.
      auto end = std::min(pattern.find('\'', i + 1), pattern.size());
      text += pattern.substr(i + 1, end - i - 1);
      i = end + 1;
      continue;
    }
    size_t count = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size()) - i;
    text += Part(date, pattern[i], count, isKorean);
    i += count;
  }
  return text;
}
