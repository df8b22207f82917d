#pragma once
#include <iterator>

#include "engine/std.h"

// Sorting in place and searching, for lists that are sorted while playing: nothing is allocated, and a comparison that
// contradicts itself gives some order, but never leaves the list. `compare(a, b)` is negative when a comes first,
// positive when b does, 0 when either may. `items` is a std::span or any container with positions.

namespace sort_details {

template <class Comparison>
auto BeforeBy(Comparison& compare) {
  return [&compare](const auto& a, const auto& b) {
    static_assert(!std::same_as<decltype(compare(a, b)), bool>, "compare answers negative, 0 or positive");
    return compare(a, b) < 0;
  };
}

template <class Iterator, class Before>
void InsertionSort(Iterator first, Iterator last, const Before& before) {
  for (auto next = first; next != last; ++next) {
    if (next == first || !before(*next, *std::prev(next))) continue;
    auto item = std::move(*next);
    auto free = next;
    for (; free != first && before(item, *std::prev(free)); --free) *free = std::move(*std::prev(free));
    *free = std::move(item);
  }
}

// Both halves are sorted. Cuts the longer one in the middle and the other one to match, swaps the two inner parts, and
// does the same on both sides.
template <class Iterator, class Before>
void Merge(Iterator first, Iterator middle, Iterator last, const Before& before) {
  auto left = middle - first, right = last - middle;
  if (left == 0 || right == 0 || !before(*middle, *std::prev(middle))) return;
  if (left + right == 2) return std::iter_swap(first, middle);
  Iterator leftCut = first, rightCut = middle;
  if (left > right) {
    leftCut += left / 2;
    rightCut = std::lower_bound(middle, last, *leftCut, before);
  } else {
    rightCut += right / 2;
    leftCut = std::upper_bound(first, middle, *rightCut, before);
  }
  Iterator newMiddle = std::rotate(leftCut, middle, rightCut);
  Merge(first, leftCut, newMiddle, before);
  Merge(newMiddle, rightCut, last, before);
}

}  // namespace sort_details

// Equal elements may change places.
template <class Items, class Comparison>
void Sort(Items&& items, Comparison&& compare) {
  // std::sort reads beyond the ends when a comparison is no strict order; this one, a heap sort, doesn't.
  std::partial_sort(std::begin(items), std::end(items), std::end(items), sort_details::BeforeBy(compare));
}

// Equal elements keep their order. Quick for lists that are nearly sorted already.
template <class Items, class Comparison>
void StableSort(Items&& items, Comparison&& compare) {
  constexpr std::ptrdiff_t run = 16;
  auto before = sort_details::BeforeBy(compare);
  auto first = std::begin(items);
  auto count = std::end(items) - first;
  for (std::ptrdiff_t i = 0; i < count; i += run)
    sort_details::InsertionSort(first + i, first + std::min(i + run, count), before);
  for (auto sorted = run; sorted < count; sorted *= 2)
    for (std::ptrdiff_t i = 0; i + sorted < count; i += 2 * sorted)
      sort_details::Merge(first + i, first + i + sorted, first + std::min(i + 2 * sorted, count), before);
}

// The position of an element for which `compare(element, item)` is 0, or -1. The range from `start` is sorted; a
// positive result means that the item lies behind the element.
template <class Items, class Item, class Comparison>
int32_t BinarySearch(const Items& items, int32_t start, int32_t count, const Item& item, Comparison&& compare) {
  while (count > 0) {
    int32_t half = count / 2, middle = start + half;
    auto order = compare(items[size_t(middle)], item);
    if (order == 0) return middle;
    if (order > 0) {
      start = middle + 1;
      count -= half + 1;
    } else {
      count = half;
    }
  }
  return -1;
}
