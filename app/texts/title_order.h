#pragma once
#include "engine/std.h"

// Where a title stands in an alphabetical list, the same on every machine: digits first, then Latin letters, kana,
// Hangul and all others. Case, width and accents don't count, and punctuation only between titles that are equal
// otherwise. To sort many titles, make each one's key once.
struct TitleKey {
  std::u32string letters;  // as they are compared
  std::string title;

  explicit TitleKey(std::string title);
  auto operator<=>(const TitleKey&) const = default;
};

inline bool CompareTitles(std::string l, std::string r) { return TitleKey(std::move(l)) < TitleKey(std::move(r)); }
