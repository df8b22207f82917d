#pragma once
#include "foundation/format.h"
#include "foundation/system.h"

// Searching, shuffling and picking in arrays. Main thread.
//
// An array is a std::vector, a std::span or the like, or a pointer to one. Numbers and texts compare by value; objects
// are held by handles or pointers, which compare by identity.
namespace ArrayExtension {

// The first or last index in [start, end) that holds the value, or -1. An `end` behind the array is an out-of-range
// error as soon as the search gets there.
template <class Array, class T>
int32_t IndexOf(const Array& array, int32_t start, int32_t end, const T& value);
template <class Array, class T>
int32_t LastIndexOf(const Array& array, int32_t start, int32_t end, const T& value);
template <class Array, class T>
bool Contains(const Array& array, int32_t start, int32_t end, const T& value);

Random& ListRandom();  // shuffles lists, and nothing else: a seed for SystemExtension's numbers doesn't change them

template <class T>
void Shuffle(std::vector<T>& list) {
  for (size_t n = list.size(); n > 1; n--) std::swap(list[size_t(ListRandom().Range(0, int32_t(n)))], list[n - 1]);
}
template <class T, size_t N>
void Shuffle(std::span<T, N> array) {  // draws from SystemExtension::RandomRange
  int32_t length = int32_t(array.size());
  for (int32_t i = 0; i < length; i++)
    std::swap(array[size_t(i)], array[size_t(SystemExtension::RandomRange(i, length))]);
}

template <class Number>
std::vector<Number> ToIndexArray(Number count) {  // 0, 1, ..., count - 1
  std::vector<Number> indexes(count >= 1 ? size_t(count) : 0);
  std::iota(indexes.begin(), indexes.end(), Number(0));
  return indexes;
}
template <class Number>
std::vector<Number> ToIndexArrayWithRandom(Number count) {
  auto indexes = ToIndexArray(count);
  Shuffle(std::span(indexes));
  return indexes;
}
// Between `countMin` and `countMax` different numbers of [startIndex, endIndex), in random order.
std::vector<int32_t> ToIndexArrayAdvanced(int32_t countMin, int32_t countMax, int32_t startIndex, int32_t endIndex);

// Sorts in place; what compares equal keeps its order. `comparison(a, b)` is above 0 when a comes after b.
template <class Array, class Comparison>
void InsertionSort(Array&& list, const Comparison& comparison);

template <class Array>
auto Trim(const Array& array, int32_t start, int32_t count);  // a copy of `count` elements from `start` on

// --- How it works

template <class Array>
auto* ArrayIn(Array& array) {  // null for an empty pointer
  if constexpr (requires { array.size(); }) {
    return &array;
  } else {
    return array ? &*array : nullptr;
  }
}

template <class Array, class T>
const auto& SearchedArray(const Array& array, int32_t start, int32_t end, const T& value) {
  auto* found = ArrayIn(array);
  if (found && start >= 0) return *found;
  std::string text =
      Text::Format("INDEXOF{0}_{1}! START:{2}, END:{3}, VALUE:{4}, TYPE:{5}", std::is_arithmetic_v<T> ? "" : "(CLASS)",
                   found ? "INVALID_ARGS" : "ARRAY_IS_NULL", start, end, value, Text::NameOf(typeid(T)));
  if (!found) throw NullArgument(text);
  throw std::invalid_argument(text);
}

template <class Array>
const auto& ElementAt(const Array& array, int32_t index) {
  if (size_t(index) < array.size()) return array[size_t(index)];
  throw std::out_of_range(fmt::format("the array of {} has no index {}", array.size(), index));
}

template <class Array, class T>
int32_t IndexOf(const Array& array, int32_t start, int32_t end, const T& value) {
  auto& searched = SearchedArray(array, start, end, value);
  for (int32_t i = start; i < end; i++)
    if (ElementAt(searched, i) == value) return i;
  return -1;
}

template <class Array, class T>
int32_t LastIndexOf(const Array& array, int32_t start, int32_t end, const T& value) {
  auto& searched = SearchedArray(array, start, end, value);
  for (int32_t i = end - 1; i >= start; i--)
    if (ElementAt(searched, i) == value) return i;
  return -1;
}

template <class Array, class T>
bool Contains(const Array& array, int32_t start, int32_t end, const T& value) {
  return IndexOf(array, start, end, value) != -1;
}

template <class Array, class Comparison>
void InsertionSort(Array&& list, const Comparison& comparison) {
  auto* sorted = ArrayIn(list);
  if (!sorted) throw NullArgument("ARRAY_EXTENSION:LIST_IS_NULL");
  if constexpr (std::constructible_from<bool, const Comparison&>)
    if (!bool(comparison)) throw NullArgument("ARRAY_EXTENSION:COMPARISON_IS_NULL");
  for (size_t i = 1; i < sorted->size(); i++) {
    auto element = std::move((*sorted)[i]);
    size_t gap = i;
    for (; gap > 0 && comparison((*sorted)[gap - 1], element) > 0; gap--)
      (*sorted)[gap] = std::move((*sorted)[gap - 1]);
    (*sorted)[gap] = std::move(element);
  }
}

template <class Array>
auto Trim(const Array& array, int32_t start, int32_t count) {
  auto* source = ArrayIn(array);
  std::vector<std::remove_cvref_t<decltype((*source)[0])>> part;
  if (!source) return part;
  if (start < 0 || count < 0 || size_t(start) + size_t(count) > source->size())
    throw std::out_of_range(fmt::format("the array of {} has no {} elements from {} on", source->size(), count, start));
  part.assign(source->begin() + start, source->begin() + start + count);
  return part;
}

}  // namespace ArrayExtension
