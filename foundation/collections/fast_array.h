#pragma once
#include "foundation/collections/shared_array.h"
#include "foundation/collections/sort.h"
#include "foundation/main_thread.h"
#include "foundation/types.h"

// Arrays for code that runs every frame. They keep their storage when they are cleared and fill it again, so that
// nothing is allocated once a screen is loaded.
//
//   FastArray        elements that keep something alive (Shared, Ref, texts): removing one empties its slot
//   FastValueArray   plain values: removing one only shifts the others
//   FixedArray, FixedValueArray   the same; they fail instead of growing
//
// Slots behind the count keep what was last stored in them, and Resize shows them again: create n objects once, then
// Resize(0) and Resize(k) hide and show them. Hot loops read `Pool().data()` or the elements by index.
namespace Ext::Collection::AntiGC {

template <class Array>
class SlotIterator {  // reads its slot at each step: the array may grow meanwhile
 public:
  using iterator_category = std::forward_iterator_tag;
  using reference = decltype(std::declval<Array&>()[0]);
  using value_type = std::remove_cvref_t<reference>;
  using pointer = std::remove_reference_t<reference>*;
  using difference_type = std::ptrdiff_t;

  SlotIterator() = default;
  SlotIterator(Array* array, int32_t index) : array_(array), index_(index) {}
  reference operator*() const { return (*array_)[index_]; }
  pointer operator->() const { return &**this; }
  SlotIterator& operator++() { return ++index_, *this; }
  SlotIterator operator++(int) { return {array_, index_++}; }
  bool operator==(const SlotIterator& o) const { return index_ == o.index_; }
  bool operator==(std::default_sentinel_t) const { return index_ >= array_->Count(); }

 private:
  Array* array_ = nullptr;
  int32_t index_ = 0;
};

template <class T>
bool Same(const T& a, const T& b) {  // a search for "not a number" finds it
  if constexpr (std::floating_point<T>)
    return a == b || (std::isnan(a) && std::isnan(b));
  else
    return a == b;
}

// What both kinds have in common.
template <class T, bool isValue>
class ReusingArray {
 public:
  ReusingArray() = default;  // no storage until it grows
  explicit ReusingArray(int32_t capacity) : pool_(std::max(capacity, 1)) {}
  ReusingArray(int32_t capacity, int32_t count) : ReusingArray(capacity) { Resize(count); }
  ReusingArray(int32_t capacity, std::span<const T> items) : ReusingArray(capacity) {
    AddRange(items, 0, int32_t(items.size()));
  }
  explicit ReusingArray(SharedArray<T> items) : pool_(items), count_(items.Length()) {}  // takes them as its storage
  ReusingArray(ReusingArray&& o) noexcept { *this = std::move(o); }                      // a copy is made by Clone
  ReusingArray& operator=(ReusingArray&& o) noexcept {
    std::swap(pool_, o.pool_);
    std::swap(count_, o.count_);
    std::swap(fix_, o.fix_);
    return *this;
  }

  int32_t Count() const { return count_; }
  int32_t Capacity() const { return pool_.Length(); }
  bool Fix() const { return fix_; }  // grows only when Reserve is asked for it
  static constexpr bool IsReadOnly() { return false; }
  SharedArray<T> Pool() const { return pool_; }     // the storage itself
  SharedArray<T> ToArray() const { return pool_; }  // as long as the capacity

  // An index is tested against the storage, not against the count.
  T& operator[](int32_t index) { return pool_[Tested(index)]; }
  const T& operator[](int32_t index) const { return pool_[Tested(index)]; }
  auto begin() { return SlotIterator(this, 0); }
  auto end() { return SlotIterator(this, count_); }
  auto begin() const { return SlotIterator(this, 0); }
  auto end() const { return SlotIterator(this, count_); }

  void Reserve(int32_t reserveCount) {
    if (Capacity() >= reserveCount) return;
    SharedArray<T> larger(reserveCount);
    std::copy(pool_.begin(), pool_.begin() + count_, larger.begin());  // others may hold the old storage
    pool_ = larger;
  }
  void AllocateMore() {
    if (fix_) Fail<std::overflow_error>("AllocateMore() failed. capacity:{}, count:{}", Capacity(), count_);
    Reserve(GrownCapacity());
  }
  void Resize(int32_t count) {  // at most by one step of growth
    AssertMainThread();
    if (count < 0 || (!fix_ && count > std::max(Capacity(), GrownCapacity())))
      Fail<std::out_of_range>("Resize() failed. capacity:{}, count:{}", Capacity(), count);
    if (Capacity() < count) AllocateMore();
    count_ = count;
  }
  void Clear() {
    Empty(Slots(0, count_));
    Resize(0);
  }

  void Add(T item) {
    MakeRoom();
    pool_[count_++] = std::move(item);
  }
  void AddAt(T item, int32_t idx) {
    if (idx < 0 || idx > count_) Fail<std::out_of_range>("AddAt() failed. idx:{}, count:{}", idx, count_);
    MakeRoom();
    std::move_backward(pool_.begin() + idx, pool_.begin() + count_, pool_.begin() + count_ + 1);
    pool_[idx] = std::move(item);
    ++count_;
  }
  void Insert(int32_t index, T item) { AddAt(std::move(item), index); }
  void AddRange(std::span<const T> items, int32_t start, int32_t count) {
    TestItems(items, start, count);
    for (int32_t k = 0; k < count; ++k) Add(items[size_t(start + k)]);
  }
  void AddAtRange(std::span<const T> items, int32_t idx, int32_t start, int32_t count) {
    TestItems(items, start, count);
    for (int32_t k = 0; k < count; ++k) AddAt(items[size_t(start + k)], idx + k);
  }
  template <class Creator>  // (index) -> T
  void Fill(int32_t idx, int32_t count, Creator&& creator) {
    if (idx < 0 || count < 0 || int64_t(idx) + count > Capacity())
      Fail<std::out_of_range>("Fill() failed. idx:{}, count:{}, capacity:{}", idx, count, Capacity());
    count_ = std::max(count_, idx + count);
    for (T& slot : Slots(idx, count)) slot = creator(idx++);
  }

  void RemoveAt(int32_t idx) {
    if (idx < 0 || idx >= count_) Fail<std::out_of_range>("RemoveAt() failed. idx:{}, count:{}", idx, count_);
    RemoveRange(idx, 1);
  }
  bool Remove(const T& item) {  // the first equal one
    int32_t idx = IndexOf(item);
    if (idx >= 0) RemoveAt(idx);
    return idx >= 0;
  }
  void RemoveRange(int32_t startIdx, int32_t count) {  // a negative count: to the end
    if (startIdx < 0 || startIdx > count_)
      Fail<std::out_of_range>("RemoveRange() failed. start idx:{}, count:{}", startIdx, count_);
    if (count < 0 || count > count_ - startIdx) count = count_ - startIdx;
    if (count == 0) return;
    auto removed = Slots(startIdx, count);
    Empty(removed);
    // Copied, not moved: the slots behind the new end keep their content.
    std::copy(pool_.begin() + startIdx + count, pool_.begin() + count_, removed.data());
    count_ -= count;
  }

  // Searches from `startIdx` upwards; the Last form looks at the same slots from their top downwards. -1: absent.
  int32_t IndexOf(const T& item) const { return IndexOf(item, 0, count_); }
  int32_t IndexOf(const T& item, int32_t startIdx) const { return IndexOf(item, startIdx, count_ - startIdx); }
  int32_t IndexOf(const T& item, int32_t startIdx, int32_t count) const {
    auto slots = Slots(startIdx, count);
    for (size_t i = 0; i < slots.size(); ++i)
      if (Same(slots[i], item)) return startIdx + int32_t(i);
    return -1;
  }
  int32_t LastIndexOf(const T& item) const { return LastIndexOf(item, 0, count_); }
  int32_t LastIndexOf(const T& item, int32_t startIdx) const { return LastIndexOf(item, startIdx, count_ - startIdx); }
  int32_t LastIndexOf(const T& item, int32_t startIdx, int32_t count) const {
    auto slots = Slots(startIdx, count);
    for (size_t i = slots.size(); i > 0; --i)
      if (Same(slots[i - 1], item)) return startIdx + int32_t(i) - 1;
    return -1;
  }
  bool Contains(const T& item) const { return IndexOf(item) != -1; }

  void Reverse() { Reverse(0, count_); }
  void Reverse(int32_t startIdx, int32_t count) {
    auto slots = Slots(startIdx, count);
    std::reverse(slots.begin(), slots.end());
  }
  template <class Comparison>  // (T, T) -> negative, 0 or positive
  void Sort(Comparison&& comparison) {
    Sort(0, count_, comparison);
  }
  template <class Comparison>
  void Sort(int32_t startIdx, int32_t count, Comparison&& comparison) {
    ::Sort(Slots(startIdx, count), comparison);
  }

  void CopyTo(int32_t sourceIndex, std::span<T> destination, int32_t destinationIndex, int32_t count) const {
    int64_t end = int64_t(destinationIndex) + count;
    if (destinationIndex < 0 || int64_t(destination.size()) < end)
      Fail<std::out_of_range>("CopyTo() failed. out of range:dest.Length:{}, end:{})", destination.size(), end);
    std::ranges::copy(Slots(sourceIndex, count), destination.begin() + destinationIndex);
  }
  void CopyTo(std::span<T> array, int32_t arrayIndex) const {
    int64_t length = int64_t(array.size()), room = length - arrayIndex;
    if (!array.data()) Fail<NullArgument>("CopyTo() failed. array is null");
    if (arrayIndex < 0) Fail<std::out_of_range>("CopyTo() failed. arrayIndex is negative:{}", arrayIndex);
    if (room <= 0)
      Fail<std::invalid_argument>("CopyTo() failed. invalid arrayIndex:{}, array.Length:{}", arrayIndex, length);
    if (room < count_)
      Fail<std::invalid_argument>(
          "CopyTo() failed. remain array size:{}, list.Count:{}, arrayIndex:{}, array.Length:{}", room, count_,
          arrayIndex, length);
    std::ranges::copy(Slots(0, count_), array.begin() + arrayIndex);
  }
  SharedArray<T> Trim(int32_t start, int32_t count) const {  // a new array of these elements
    if (int64_t end = int64_t(start) + count; count_ < end)
      Fail<InvalidOperation>("Trim() failed. list.count:{}, start:{}, count:{}, max:{}", count_, start, count, end);
    auto slots = Slots(start, count);
    SharedArray<T> trimmed(int32_t(slots.size()));
    std::ranges::copy(slots, trimmed.begin());
    return trimmed;
  }

 protected:
  SharedArray<T> pool_;
  int32_t count_ = 0;
  bool fix_ = false;

  template <class Error, class... Values>
  [[noreturn]] static void Fail(fmt::format_string<const Values&...> text, const Values&... values) {
    throw Error((isValue ? "ERROR: FastValueArray." : "ERROR: FastArray.") + fmt::format(text, values...));
  }

  std::span<T> Slots(int32_t start, int32_t count) const {  // none when the count is negative
    AssertMainThread();
    if (count <= 0) return {};
    if (start < 0 || int64_t(start) + count > Capacity())
      Fail<std::out_of_range>("Pool is too short. start:{}, count:{}, capacity:{}", start, count, Capacity());
    return {pool_.data() + start, size_t(count)};
  }

 private:
  int32_t Tested(int32_t index) const {
    if (uint32_t(index) >= uint32_t(Capacity()))
      Fail<std::out_of_range>("Pool is too short. index:{}, capacity:{}", index, Capacity());
    return index;
  }
  int32_t GrownCapacity() const { return std::max(32, 2 * count_); }
  void MakeRoom() {
    AssertMainThread();
    if (count_ >= Capacity()) AllocateMore();
  }
  static void Empty(std::span<T> slots) {
    if constexpr (!isValue) std::ranges::fill(slots, T());
  }
  static void TestItems(std::span<const T> items, int32_t start, int32_t count) {
    if (count > 0 && (start < 0 || int64_t(start) + count > int64_t(items.size())))
      Fail<std::out_of_range>("AddRange() failed. start:{}, count:{}, items.Length:{}", start, count, items.size());
  }
};

template <class T>
class FastArray : public ReusingArray<T, false> {
  using Base = ReusingArray<T, false>;

 public:
  using Base::Base;
  static FastArray Cast(SharedArray<T> items) { return FastArray(items); }  // shares its slots until it grows
  static FastArray Copy(const FastArray& src) { return {src.Capacity(), src.Slots(0, src.count_)}; }
  FastArray Clone() const { return Copy(*this); }  // may grow, even when this one may not

  void Purge(int32_t capacity) {  // forgets everything, the slots behind the count too
    if (capacity < 1) Base::template Fail<InvalidOperation>("Purge() failed. capacity:{}", capacity);
    this->pool_ = SharedArray<T>(capacity);
    this->count_ = 0;
  }
  void Purge(int32_t capacity, int32_t count) {
    Purge(capacity);
    this->Resize(count);
  }

  // (element, item) -> positive when the item lies behind the element, 0 for a match. -1: absent.
  template <class Item, class Comparison>
  int32_t BinarySearch(const Item& item, Comparison&& comparison) const {
    return BinarySearch(0, this->count_, item, comparison);
  }
  template <class Item, class Comparison>
  int32_t BinarySearch(int32_t startIdx, int32_t count, const Item& item, Comparison&& comparison) const {
    this->Slots(startIdx, count);
    return ::BinarySearch(this->pool_, startIdx, count, item, comparison);
  }
};

template <class T>
class FastValueArray : public ReusingArray<T, true> {
  using Base = ReusingArray<T, true>;

 public:
  using Base::Base;
  static FastValueArray Cast(SharedArray<T> items) { return FastValueArray(items); }
  static FastValueArray Copy(const FastValueArray& src) { return {src.Capacity(), src.Slots(0, src.count_)}; }
  FastValueArray Clone() const { return Copy(*this); }
};

template <class T>
class FixedArray : public FastArray<T> {
 public:
  explicit FixedArray(int32_t capacity) : FixedArray(capacity, 0) {}
  FixedArray(int32_t capacity, int32_t count) : FastArray<T>(capacity, count) { this->fix_ = true; }
};

template <class T>
class FixedValueArray : public FastValueArray<T> {
 public:
  explicit FixedValueArray(int32_t capacity) : FixedValueArray(capacity, 0) {}
  FixedValueArray(int32_t capacity, int32_t count) : FastValueArray<T>(capacity, count) { this->fix_ = true; }
};

}  // namespace Ext::Collection::AntiGC

using Ext::Collection::AntiGC::FastArray;
using Ext::Collection::AntiGC::FastValueArray;
using Ext::Collection::AntiGC::FixedArray;
using Ext::Collection::AntiGC::FixedValueArray;
