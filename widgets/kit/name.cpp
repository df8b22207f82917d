/*
 * Keeps the texts in a set whose elements don't move as it grows, so equal texts give equal
 * pointers.
 */
#include "widgets/kit/name.h"

Name::Name(std::string_view text) {
  static auto& all = *new std::set<std::string, std::less<>>;  // names in static values may outlive others
  if (text.empty()) return;
  auto known = all.find(text);
  text_ = &*(known == all.end() ? all.emplace(text).first : known);
}

const std::string& Name::Text() const {
  static const std::string none;
  return text_ ? *text_ : none;
}
