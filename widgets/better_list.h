#pragma once
#include "foundation/collections/sort.h"
#include "foundation/types.h"

// A list for what is filled anew in every frame: emptied, it keeps its storage. Entries behind `size` are spare; what
// was stored in them last is still there.
template <class T>
class BetterList {
 public:
  int32_t size = 0;

  BetterList() = default;
  explicit BetterList(int32_t capacity) { Reserve(capacity); }

  int32_t Capacity() const { return int32_t(buffer_.size()); }
  void Reserve(int32_t capacity) {  // of exactly that many entries; never fewer than now
    if (capacity > Capacity()) Move(capacity);
  }
  std::span<T> ToArray() { return buffer_; }  // the storage itself
  std::span<const T> ToArray() const { return buffer_; }

  T& operator[](int32_t index) { return buffer_.at(size_t(index)); }  // the spare entries too
  const T& operator[](int32_t index) const { return buffer_.at(size_t(index)); }
  auto begin() { return buffer_.begin(); }
  auto end() { return buffer_.begin() + size; }
  auto begin() const { return buffer_.begin(); }
  auto end() const { return buffer_.begin() + size; }

  void Add(T item) {
    if (size == Capacity()) Move(std::max(32, 2 * size));
    buffer_[size_t(size++)] = std::move(item);
  }
  void AddRange(const BetterList& items) {
    if (size + items.size > Capacity()) Move(std::max({32, 2 * size, size + items.size}));
    std::copy(items.begin(), items.end(), end());
    size += items.size;
  }
  void Insert(int32_t index, T item) {  // at or behind the end: adds
    Add(std::move(item));
    if (index >= 0 && index < size - 1) std::rotate(begin() + index, end() - 1, end());
  }
  int32_t IndexOf(const T& item) const {  // -1: absent
    auto found = std::find(begin(), end(), item);
    return found == end() ? -1 : int32_t(found - begin());
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  bool Remove(const T& item) {  // the first equal one
    int32_t index = IndexOf(item);
    RemoveAt(index);
    return index >= 0;
  }
  void RemoveAt(int32_t index) {  // ignored outside the list
    if (index < 0 || index >= size) return;
    std::move(begin() + index + 1, end(), begin() + index);
    buffer_[size_t(--size)] = T();
  }
  bool RemoveAll(const T& item) {  // every equal one
    auto kept = std::remove(begin(), end(), item);
    bool found = kept != end();
    std::fill(kept, end(), T());
    size = int32_t(kept - begin());
    return found;
  }

  void Clear() { size = 0; }
  void ClearAndFillDefault() {  // lets go of what the entries hold
    std::fill(begin(), end(), T());
    size = 0;
  }
  void Release() {  // drops the storage
    buffer_ = {};
    size = 0;
  }

  template <class Comparison>  // (T, T) -> negative, 0 or positive; equal entries keep their order
  void Sort(Comparison&& comparison) {
    StableSort(std::span(buffer_).first(size_t(size)), comparison);
  }

 private:
  std::vector<T> buffer_;  // its size is the capacity

  void Move(int32_t capacity) {
    std::vector<T> larger(static_cast<size_t>(capacity));
    std::move(begin(), end(), larger.begin());
    buffer_ = std::move(larger);
  }
};
