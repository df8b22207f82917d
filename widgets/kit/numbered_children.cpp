/*
 * Reads the children's names as whole decimal numbers and sorts by them.
 */
#include "widgets/kit/numbered_children.h"

#include <charconv>

std::vector<Ref<Object>> NumberedChildren(const Object& parent) {
  std::vector<std::pair<int32_t, Ref<Object>>> numbered;
  for (auto& child : parent.children()) {
    int32_t number = 0;
    auto end = child->name.data() + child->name.size();
    auto read = std::from_chars(child->name.data(), end, number);
    // Both tests are needed: 12a reads as 12 but stops early. Numbers beyond int32_t fail as well.
    if (read.ec == std::errc() && read.ptr == end) numbered.push_back({number, child});
  }
  // 7 and 07 are equal and keep the children's order.
  std::stable_sort(numbered.begin(), numbered.end(), [](auto& a, auto& b) { return a.first < b.first; });
  std::vector<Ref<Object>> children;
  for (auto& [number, child] : numbered) children.push_back(child);
  return children;
}
