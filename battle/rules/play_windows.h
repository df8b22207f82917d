#pragma once
#include <charconv>

#include "foundation/types.h"

// The hours of a day at which battles are fought. The stand-in server asks, too, and is linked without this folder: so
// all of it stands here.
struct PlayWindow {
  DateTime start, end;
  bool Contains(DateTime now) const { return start <= now && now <= end; }
};

// "18:30:00"; nothing: it is no time of day.
inline std::optional<TimeSpan> TimeOfDay(std::string_view text) {
  constexpr std::array<int, 3> most{24, 59, 59};
  std::array<int, 3> parts{};
  for (size_t i = 0; i < 3; ++i) {
    auto end = i < 2 ? text.find(':') : text.size();
    if (end == text.npos) return std::nullopt;
    auto [stopped, error] = std::from_chars(text.data(), text.data() + end, parts[i]);
    if (error != std::errc() || stopped != text.data() + end || parts[i] < 0 || parts[i] > most[i]) return std::nullopt;
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return std::chrono::hours(parts[0]) + std::chrono::minutes(parts[1]) + std::chrono::seconds(parts[2]);
}

// The window as it lies around `now`: one across midnight began yesterday, or ends tomorrow. Nothing: a bound is no
// time of day.
inline std::optional<PlayWindow> WindowAround(DateTime now, std::string_view start, std::string_view end) {
  auto from = TimeOfDay(start), to = TimeOfDay(end);
  if (!from || !to) return std::nullopt;
  constexpr auto day = std::chrono::hours(24);
  PlayWindow window{now.Date() + *from, now.Date() + *to};
  if (window.start <= window.end) return window;
  if (now >= window.start)
    window.end = window.end + day;
  else
    window.start = window.start - day;
  return window;
}

// When the next one opens, while none is open. DateNone: there are no windows.
inline DateTime NextOpening(DateTime now, std::span<const PlayWindow> windows) {
  DateTime next = DateLast, first = DateLast;
  for (auto& window : windows) {
    first = std::min(first, window.start);
    if (window.end > now) next = std::min(next, window.start);
  }
  if (windows.empty()) return DateNone;
  return next != DateLast ? next : first + std::chrono::hours(24);
}
