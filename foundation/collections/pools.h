#pragma once
#include "foundation/collections/fast_array.h"

// Pools for code that runs every frame: objects are made once and then only taken and returned. The one returned last
// is taken first, in the state in which it was left.
namespace Ext::Collection::AntiGC {

// At most `capacity` objects. Those in use are an ordered array, the others wait on a stack. T is a handle, such as
// Shared<Touch> or Ref<UISprite>: searches look for that very object.
template <class T>
class FixedPool {
 public:
  using TAllocator = std::function<T(FixedPool&)>;  // makes one new object
  TAllocator Allocator;

  FixedPool() = default;  // holds nothing; assign another one
  explicit FixedPool(int32_t capacity) { Open(capacity, 0); }
  FixedPool(int32_t capacity, int32_t reserveCount, TAllocator allocator) : Allocator(std::move(allocator)) {
    Open(capacity, reserveCount);
    ReserveAdd(reserveCount);
  }

  int32_t Capacity() const { return live_.Capacity(); }
  int32_t AllocCount() const { return Count() + FreeCount(); }  // made so far
  int32_t FreeCount() const { return free_.Count(); }
  int32_t Count() const { return live_.Count(); }  // in use
  bool IsAvailablePool() const { return Count() < Capacity(); }

  T& operator[](int32_t index) { return live_[index]; }
  const T& operator[](int32_t index) const { return live_[index]; }
  auto begin() const { return SlotIterator(this, 0); }  // also visits what is added meanwhile
  std::default_sentinel_t end() const { return {}; }

  void ReserveAdd(int32_t reserveCount) {
    if (int64_t sum = int64_t(AllocCount()) + reserveCount; sum > Capacity())
      throw std::overflow_error(
          fmt::format("ERROR: FixedPool.ReserveAdd() failed. capacity = {}, alloc count = {}, add count = {}, "
                      "alloc count + add count = {}",
                      Capacity(), AllocCount(), reserveCount, sum));
    if (!Allocator) throw InvalidOperation("ERROR: FixedPool.ReserveAdd() failed. the allocator is null");
    for (int32_t i = 0; i < reserveCount; ++i) free_.Add(Allocator(*this));
  }
  void ReserveAddSafe(int32_t reserveCount) { ReserveAdd(std::min(reserveCount, Capacity() - AllocCount())); }

  T Alloc() {  // fails when all are in use: ask IsAvailablePool first
    TestAvailable("Add");
    live_.Add(Take());
    return live_[Count() - 1];
  }
  T AllocAt(int32_t idx) {
    if (idx < 0 || idx > Count())
      throw std::out_of_range(fmt::format("ERROR: FixedPool.AddAt() failed. idx = {}, count = {}", idx, Count()));
    TestAvailable("AddAt");
    live_.AddAt(Take(), idx);
    return live_[idx];
  }

  void RemoveAt(int32_t idx) {
    if (idx < 0 || idx >= Count())
      throw std::out_of_range(fmt::format("ERROR: FixedPool.RemoveAt() failed. idx = {}, count = {}", idx, Count()));
    RemoveRange(idx, 1);
  }
  bool Remove(const T& item) {
    int32_t idx = IndexOf(item);
    if (idx >= 0) RemoveAt(idx);
    return idx >= 0;
  }
  void RemoveRange(int32_t startIdx, int32_t count) {
    if (count == 0) return;
    int64_t end = int64_t(startIdx) + count;
    if (startIdx < 0 || count < 0 || startIdx >= Count() || end > Count())
      throw std::out_of_range(fmt::format(
          "ERROR: FixedPool.RemoveRange() failed. start idx = {}, end idx = {}, count = {}", startIdx, end, Count()));
    free_.AddRange(live_.Pool(), startIdx, count);
    live_.RemoveRange(startIdx, count);
  }
  void Clear() { RemoveRange(0, Count()); }  // all return to the stack
  void Purge() {                             // forgets its objects; new ones are made when needed
    if (Capacity() > 0) Open(Capacity(), 0);
  }

  // Searches from `startIdx` upwards; the Last form looks at the same objects from the top downwards. -1: absent.
  int32_t IndexOf(const T& item) const { return IndexOf(item, 0, Count()); }
  int32_t IndexOf(const T& item, int32_t startIdx) const {
    return IndexOf(item, startIdx, CountFrom("IndexOf", startIdx));
  }
  int32_t IndexOf(const T& item, int32_t startIdx, int32_t count) const { return live_.IndexOf(item, startIdx, count); }
  int32_t LastIndexOf(const T& item) const { return LastIndexOf(item, 0, Count()); }
  int32_t LastIndexOf(const T& item, int32_t startIdx) const {
    return LastIndexOf(item, startIdx, CountFrom("LastIndexOf", startIdx));
  }
  int32_t LastIndexOf(const T& item, int32_t startIdx, int32_t count) const {
    return live_.LastIndexOf(item, startIdx, count);
  }
  bool Contains(const T& item) const { return IndexOf(item) != -1; }

  // (element, item) -> positive when the item lies behind the element, 0 for a match. -1: absent.
  template <class Item, class Comparison>
  int32_t BinarySearch(const Item& item, Comparison&& comparison) const {
    return BinarySearch(0, Count(), item, comparison);
  }
  template <class Item, class Comparison>
  int32_t BinarySearch(int32_t startIdx, int32_t count, const Item& item, Comparison&& comparison) const {
    return ::BinarySearch(live_, startIdx, count, item, comparison);
  }

  template <class Action>
  void ForEach(Action&& action) const {
    for (auto& item : *this) action(item);
  }
  void Reverse() { live_.Reverse(); }
  void Reverse(int32_t startIdx, int32_t count) { live_.Reverse(startIdx, count); }
  template <class Comparison>  // (T, T) -> negative, 0 or positive
  void Sort(Comparison&& comparison) {
    live_.Sort(comparison);
  }
  template <class Comparison>
  void Sort(int32_t startIdx, int32_t count, Comparison&& comparison) {
    live_.Sort(startIdx, count, comparison);
  }
  SharedArray<T> ToArray() const { return live_.ToArray(); }            // the storage itself, as long as the capacity
  SharedArray<T> Trim() const { return live_.Trim(0, live_.Count()); }  // a new array of those in use

 private:
  FastValueArray<T> live_, free_;  // never grow; a returned object stays in its old slot, too

  void Open(int32_t capacity, int32_t reserveCount) {
    if (capacity < 1 || reserveCount < 0)
      throw InvalidOperation(
          fmt::format("ERROR: new FixedPool create failed. invalid param. capacity = {}, reserveCount = {}", capacity,
                      reserveCount));
    if (capacity < reserveCount)
      throw InvalidOperation(
          fmt::format("ERROR: new FixedPool create failed. capacity < reserveCount. capacity = {}, reserveCount = {}",
                      capacity, reserveCount));
    live_ = FastValueArray<T>(capacity);
    free_ = FastValueArray<T>(capacity);
  }
  void TestAvailable(std::string_view operation) const {
    if (!IsAvailablePool())
      throw std::overflow_error(
          fmt::format("ERROR: FixedPool.{}() failed. capacity = {}, count = {}", operation, Capacity(), Count()));
  }
  int32_t CountFrom(std::string_view operation, int32_t startIdx) const {
    if (Count() < startIdx)
      throw std::out_of_range(fmt::format("ERROR: FixedPool.{}(startIdx) failed. start idx = {}, count = {}", operation,
                                          startIdx, Count()));
    return Count() - startIdx;
  }
  T Take() {
    if (FreeCount() == 0) ReserveAdd(1);
    T item = std::move(free_[FreeCount() - 1]);
    free_.RemoveAt(FreeCount() - 1);
    return item;
  }
};

template <class T>
class PoolNodes;

// A value in a list. It never moves in memory, and keeps its value when it is returned.
template <class T>
class PoolNode {
 public:
  explicit PoolNode(T value) : Value(std::move(value)) {}
  T Value;
  PoolNode* Next() const { return next_; }  // null at the end
  PoolNode* Previous() const { return previous_; }

 private:
  friend PoolNodes<T>;
  const PoolNodes<T>* list_ = nullptr;
  PoolNode *next_ = nullptr, *previous_ = nullptr;
};

// A doubly linked list of nodes that belong to somebody else.
template <class T>
class PoolNodes {
 public:
  using Node = PoolNode<T>;
  Node* First() const { return first_; }
  Node* Last() const { return last_; }
  int32_t Count() const { return count_; }
  bool Holds(const Node* node) const { return node && node->list_ == this; }

  void Insert(Node* node, Node* before) {  // null: at the end
    node->list_ = this;
    node->next_ = before;
    node->previous_ = before ? before->previous_ : last_;
    (node->previous_ ? node->previous_->next_ : first_) = node;
    (before ? before->previous_ : last_) = node;
    ++count_;
  }
  Node* TakeOut(Node* node) {
    (node->previous_ ? node->previous_->next_ : first_) = node->next_;
    (node->next_ ? node->next_->previous_ : last_) = node->previous_;
    node->list_ = nullptr;
    node->next_ = node->previous_ = nullptr;
    --count_;
    return node;
  }

 private:
  Node *first_ = nullptr, *last_ = nullptr;
  int32_t count_ = 0;
};

// Objects in a linked list, for those that come and go in the middle. Grows without bound. Walk it with
// `for (auto* node = pool.First(); node; node = node->Next())`; a removed node has no Next any more.
template <class T>
class CachedPool {
 public:
  using Node = PoolNode<T>;
  using TAllocator = std::function<T(CachedPool&)>;  // makes the value of a new node
  static constexpr int32_t DEFAULT_CAPACITY = 16;    // smallest step of growth
  TAllocator Allocator;

  CachedPool() = default;
  explicit CachedPool(TAllocator allocator) : Allocator(std::move(allocator)) {}
  CachedPool(int32_t capacity, TAllocator allocator) : CachedPool(std::move(allocator)) { Reserve(capacity); }
  CachedPool(const CachedPool&) = delete;

  const PoolNodes<T>& AccessCache() const { return free_; }
  const PoolNodes<T>& AccessPool() const { return live_; }
  int32_t Capacity() const { return int32_t(nodes_.size()); }  // made so far
  int32_t FreeCount() const { return free_.Count(); }
  int32_t Count() const { return live_.Count(); }  // in use
  Node* First() const { return live_.First(); }    // null when none is in use
  Node* Last() const { return live_.Last(); }

  void Reserve(int32_t reserveCount) {  // nothing below the capacity
    AssertMainThread();
    if (Capacity() < reserveCount && !Allocator)
      throw InvalidOperation("ERROR: CachedPool.Reserve() failed. the allocator is null");
    while (Capacity() < reserveCount) free_.Insert(&nodes_.emplace_back(Allocator(*this)), nullptr);
  }
  Node* PopCache() {  // a free node, in no list: for the owner's own use
    if (FreeCount() == 0) Reserve(std::max(DEFAULT_CAPACITY, 2 * Capacity()));
    return free_.TakeOut(free_.Last());
  }

  Node* AllocFirst() { return Use(First()); }
  Node* AllocLast() { return Use(nullptr); }
  Node* AllocAfter(Node* node) { return Use(Tested(node, "AllocAfter")->Next()); }
  Node* AllocBefore(Node* node) { return Use(Tested(node, "AllocBefore")); }

  void Remove(Node* node) { free_.Insert(live_.TakeOut(Tested(node, "Remove")), nullptr); }
  bool Remove(const T& value) {
    Node* node = Find(value);
    if (node) Remove(node);
    return node != nullptr;
  }
  void RemoveFirst() { Remove(First()); }
  void RemoveLast() { Remove(Last()); }

  Node* Find(const T& value) const {  // null when absent
    return Find([&](const T& v) { return Same(v, value); });
  }
  Node* FindLast(const T& value) const {
    return FindLast([&](const T& v) { return Same(v, value); });
  }
  template <std::predicate<const T&> Match>
  Node* Find(Match&& match) const {
    for (Node* node = First(); node; node = node->Next())
      if (match(node->Value)) return node;
    return nullptr;
  }
  template <std::predicate<const T&> Match>
  Node* FindLast(Match&& match) const {
    for (Node* node = Last(); node; node = node->Previous())
      if (match(node->Value)) return node;
    return nullptr;
  }
  bool Contains(const T& value) const { return Find(value) != nullptr; }

  void Clear() {
    while (First()) RemoveFirst();
  }
  void Purge() {  // drops every node with its object
    free_ = live_ = {};
    nodes_.clear();
  }

  // For whoever stores the list: visits the values in use.
  template <class Visit>
  void GetObjectData(Visit&& visit) const {
    for (Node* node = First(); node; node = node->Next()) visit(node->Value);
  }
  template <class Visit>
  void OnDeserialization(Visit&& visit) const {
    GetObjectData(visit);
  }

 private:
  std::deque<Node> nodes_;
  PoolNodes<T> free_, live_;

  Node* Use(Node* before) {
    Node* node = PopCache();
    live_.Insert(node, before);
    return node;
  }
  Node* Tested(Node* node, std::string_view operation) const {
    AssertMainThread();
    if (!live_.Holds(node))
      throw InvalidOperation(fmt::format("ERROR: CachedPool.{}() failed. the node is not in use here", operation));
    return node;
  }
};

// A linked list of plain values that uses its nodes again.
template <class T>
class CachedList : public CachedPool<T> {
  using Base = CachedPool<T>;

 public:
  using typename Base::Node;
  CachedList() : Base([](Base&) { return T(); }) {}
  explicit CachedList(int32_t capacity) : CachedList() { this->Reserve(capacity); }

  Node* AddFirst(T value) { return Set(this->AllocFirst(), std::move(value)); }
  Node* AddLast(T value) { return Set(this->AllocLast(), std::move(value)); }
  Node* AddAfter(Node* node, T value) { return Set(this->AllocAfter(node), std::move(value)); }
  Node* AddBefore(Node* node, T value) { return Set(this->AllocBefore(node), std::move(value)); }

  static CachedList Copy(const CachedList& src) { return CachedList(src); }
  CachedList Clone() const { return Copy(*this); }
  void CopyTo(std::span<T> array, int32_t index) const {
    if (int64_t end = int64_t(index) + this->Count(); index < 0 || end > int64_t(array.size()))
      throw std::out_of_range(fmt::format("ERROR: CachedPool.CopyTo() failed. out of range(dst len = {}, end idx = {})",
                                          array.size(), end));
    for (Node* node = this->First(); node; node = node->Next()) array[size_t(index++)] = node->Value;
  }
  void Poll(CachedList* buffer) {  // takes over the buffer's values; its nodes stay its own
    if (!buffer || buffer == this) return;
    for (Node* node = buffer->First(); node; node = node->Next()) AddLast(node->Value);
    buffer->Clear();
  }

 private:
  CachedList(const CachedList& src) : CachedList(src.Capacity()) {
    for (Node* node = src.First(); node; node = node->Next()) AddLast(node->Value);
  }
  static Node* Set(Node* node, T value) {
    node->Value = std::move(value);
    return node;
  }
};

}  // namespace Ext::Collection::AntiGC

using Ext::Collection::AntiGC::CachedList;
using Ext::Collection::AntiGC::CachedPool;
using Ext::Collection::AntiGC::FixedPool;
