/*
 * Converts dates to and from ticks counted from 0001-01-01, and text between UTF-8 and UTF-16. The
 * parts of a date are worked out from the ticks on every call, and shifting a date stops at
 * DateNone or DateLast. UTF-8 is read through one decoder, so TextLength and ToUtf16 agree on the
 * number of units even for malformed text.
 */
#include "foundation/types.h"

namespace {

using Days = std::chrono::duration<int64_t, std::ratio<86'400>>;
constexpr int64_t firstDay = -719'162;  // 0001-01-01, counted from 1970-01-01

std::chrono::year_month_day calendar(DateTime date) {
  // Whole days since the first date, then moved to the epoch of chrono: day 719'162 comes out as
  // 1970-01-01.
  auto days = std::chrono::floor<Days>(TimeSpan(date.ticks)).count();
  return std::chrono::sys_days(std::chrono::days(firstDay + days));
}

template <class Unit>
int partOf(DateTime date, int64_t count) {
  return int(std::chrono::floor<Unit>(TimeSpan(date.ticks)).count() % count);
}

constexpr char32_t badCharacter = 0xFFFD;

// The character that begins at `at`; `at` moves behind it. A bad byte is one bad character.
char32_t nextCharacter(std::string_view text, size_t& at) {
  // Past the end it reads 0, which is no continuation byte, so a sequence cut off by the end is
  // refused below.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t lead = byte(at++);
  if (lead < 0x80) return lead;
  // C0 and C1 could only begin overlong forms, and F5 upwards would exceed U+10FFFF, so they count
  // as bad bytes.
  int more = lead >= 0xC2 && lead < 0xE0 ? 1 : lead >= 0xE0 && lead < 0xF0 ? 2 : lead >= 0xF0 && lead < 0xF5 ? 3 : 0;
  if (more == 0) return badCharacter;
  // The mask keeps the lead's own bits: E2 82 AC has two more bytes, so 0x3F >> 2 = 0x0F leaves 2,
  // and the loop makes it 0x20AC.
  char32_t character = lead & (0x3F >> more);
  for (int i = 0; i < more; i++) {
    // `at` has passed only the lead so far. A refusal here or below leaves the other bytes to be
    // read again, so a good character behind a broken lead isn't lost.
    if ((byte(at + size_t(i)) & 0xC0) != 0x80) return badCharacter;
    character = character << 6 | (byte(at + size_t(i)) & 0x3F);
  }
  bool tooLong = (more == 2 && character < 0x800) || (more == 3 && character < 0x10000);
  if (tooLong || (character >= 0xD800 && character < 0xE000) || character > 0x10FFFF) return badCharacter;
  at += size_t(more);
  return character;
}

void append(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += char(c);
  } else if (c < 0x800) {
    text += {char(0xC0 | c >> 6), char(0x80 | (c & 0x3F))};
  } else if (c < 0x10000) {
    text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
  } else {
    text +=
        {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 0x3F)), char(0x80 | (c >> 6 & 0x3F)), char(0x80 | (c & 0x3F))};
  }
}

}  // namespace

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
  std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                                   std::chrono::day(unsigned(day))};
  bool exists = year >= 1 && year <= 9999 && month >= 1 && day >= 1 && date.ok() && hour >= 0 && hour < 24 &&
                minute >= 0 && minute < 60 && second >= 0 && second < 60;
  if (!exists)
    throw std::out_of_range(fmt::format("no such date: {}-{}-{} {}:{}:{}", year, month, day, hour, minute, second));
  int64_t days = std::chrono::sys_days(date).time_since_epoch().count() - firstDay;
  ticks = TimeSpan(Days(days) + std::chrono::seconds(hour * 3600 + minute * 60 + second)).count();
}

int DateTime::Year() const { return int(calendar(*this).year()); }
int DateTime::Month() const { return int(unsigned(calendar(*this).month())); }
int DateTime::Day() const { return int(unsigned(calendar(*this).day())); }
int DateTime::Hour() const { return partOf<std::chrono::hours>(*this, 24); }
int DateTime::Minute() const { return partOf<std::chrono::minutes>(*this, 60); }
int DateTime::Second() const { return partOf<std::chrono::seconds>(*this, 60); }
int DateTime::Millisecond() const { return partOf<std::chrono::milliseconds>(*this, 1000); }
// Sunday is 0: day 0 gives 1, day 6 gives 7 % 7 = 0.
int DateTime::DayOfWeek() const { return (partOf<Days>(*this, 7) + 1) % 7; }  // the first day was a Monday
DateTime DateTime::Date() const { return DateTime(TimeSpan(std::chrono::floor<Days>(TimeSpan(ticks))).count()); }

std::string DateTime::ToString() const {
  auto date = calendar(*this);
  return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}", int(date.year()), unsigned(date.month()),
                     unsigned(date.day()), Hour(), Minute(), Second());
}

DateTime operator+(DateTime date, TimeSpan span) {
  int64_t sum;
  // After an overflow `sum` has wrapped, so the sign of the span tells which end was passed.
  if (__builtin_add_overflow(date.ticks, span.count(), &sum)) sum = span.count() < 0 ? DateNone.ticks : DateLast.ticks;
  return DateTime(std::clamp(sum, DateNone.ticks, DateLast.ticks));
}

DateTime operator-(DateTime date, TimeSpan span) {
  return span == TimeSpan::min() ? DateLast : date + -span;  // the lowest value has no counterpart
}

TimeSpan operator-(DateTime end, DateTime start) { return TimeSpan(end.ticks - start.ticks); }

int32_t TextLength(std::string_view text) {
  int32_t length = 0;
  for (size_t at = 0; at < text.size();) length += nextCharacter(text, at) < 0x10000 ? 1 : 2;
  return length;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    char32_t c = nextCharacter(text, at);
    if (c < 0x10000) {
      units += char16_t(c);
    } else {
      // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction: 0x1F600 becomes 0xD83D,
      // 0xDE00.
      units += {char16_t(0xD7C0 + (c >> 10)), char16_t(0xDC00 + (c & 0x3FF))};
    }
  }
  return units;
}

std::string ToUtf8(std::u16string_view units) {
  std::string text;
  text.reserve(units.size());
  for (size_t i = 0; i < units.size(); i++) {
    char32_t c = units[i];
    // Half of a pair that stands alone, also at the very end, becomes U+FFFD below, as UTF-8 has
    // no form for it.
    bool isPair = c >= 0xD800 && c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000;
    if (isPair) {
      c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00u);
    } else if (c >= 0xD800 && c < 0xE000) {
      c = badCharacter;
    }
    append(text, c);
  }
  return text;
}

std::string ToValidUtf8(std::string text) {
  constexpr std::string_view bad = "\uFFFD";
  size_t at = 0;
  // Valid text comes back as it is. The decoder also gives badCharacter for a genuine U+FFFD, so
  // the bytes at `from` are compared; only a real fault sends the whole text through UTF-16 and
  // back.
  for (size_t from = 0; at < text.size(); from = at)
    if (nextCharacter(text, at) == badCharacter && text.compare(from, bad.size(), bad) != 0)
      return ToUtf8(ToUtf16(text));
  return text;
}
