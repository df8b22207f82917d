#pragma once
#include <compare>

#include "engine/std.h"

// What the whole game agrees on: dates, texts, and the kinds of errors that its helpers raise.

// A span of time in steps of 100 ns. Every std::chrono unit converts to it: `date + 3min`, `end - start > 24h`.
using TimeSpan = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;

// A calendar date and time without a zone. The first one, 0001-01-01 00:00:00, stands for "no date" (DateNone).
struct DateTime {
  int64_t ticks = 0;  // of 100 ns since 0001-01-01

  DateTime() = default;
  explicit constexpr DateTime(int64_t ticks) : ticks(ticks) {}
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);  // out-of-range when absent

  int Year() const;
  int Month() const;  // 1..12
  int Day() const;    // 1..31
  int Hour() const;
  int Minute() const;
  int Second() const;
  int Millisecond() const;
  int DayOfWeek() const;         // 0: Sunday
  DateTime Date() const;         // midnight of that day
  std::string ToString() const;  // "2024-02-29 23:59:59"

  auto operator<=>(const DateTime&) const = default;
};
inline constexpr DateTime DateNone{0};
inline constexpr DateTime DateLast{3'155'378'975'999'999'999};  // 9999-12-31 23:59:59.9999999

DateTime operator+(DateTime, TimeSpan);  // stops at DateNone and DateLast
DateTime operator-(DateTime, TimeSpan);
TimeSpan operator-(DateTime, DateTime);

// Texts are UTF-8. The rules of the game count lengths and positions in UTF-16 units, as the server does: an emoji has
// length 2. Whoever needs a length or a position asks here, never `text.size()`.
int32_t TextLength(std::string_view);
std::u16string ToUtf16(std::string_view);  // bytes that are no UTF-8 become U+FFFD
std::string ToUtf8(std::u16string_view);   // so do halves of a surrogate pair
std::string ToValidUtf8(std::string);      // the text, with U+FFFD for such bytes

// Error kinds. The others are those of the standard library: std::overflow_error, std::out_of_range,
// std::invalid_argument.
struct NullArgument : std::invalid_argument {
  using invalid_argument::invalid_argument;
};
struct InvalidOperation : std::logic_error {
  using logic_error::logic_error;
};
