#pragma once
#include <list>

#include "foundation/main_thread.h"
#include "foundation/types.h"

namespace Ext::Collection {

// A cache whose entries are shared by reference count. What nobody uses any more stays, ready to be used again, until
// the number of entries or their weight needs room; then what was released longest ago goes first. Entries in use are
// never dropped. Callers hold their references through PoolDictionaryAutoObj, below. Main thread.
template <class TKey, class TValue>
class PoolDictionary {
 public:
  enum FLAG { Null, Committed, Uncommitted };  // not here, in use, kept without use

  struct RefData;
  using Entry = std::shared_ptr<RefData>;
  struct RefData {  // one entry
    TKey Key;
    TValue Value;
    int32_t Weight = 0;
    int32_t RefCount = 0;
    int32_t ForegroundGeneration = 0;                                             // how often it came into use
    std::optional<typename std::list<Entry>::iterator> InternalBackgroundNode{};  // its place while it is without use

    void AddRef() { ++RefCount; }
    bool ReleaseRef() {  // whether none is left
      if (RefCount > 0) --RefCount;
      return RefCount == 0;
    }
    void AddForegroundGeneration() { ++ForegroundGeneration; }
    void Discard() { RefCount = 0; }
  };
  struct GarbageData {  // a release that waits for the main thread
    TKey Key;
    int32_t ForegroundGeneration;
  };

  int32_t Capacity = 0;        // most entries
  int32_t WeightCapacity = 0;  // 0: no limit
  int64_t WeightCurrent = 0;

  PoolDictionary(int32_t capacity, int32_t weightCapacity) { Initialize(capacity, weightCapacity); }
  PoolDictionary(const PoolDictionary&) = delete;
  void Initialize(int32_t capacity, int32_t weightCapacity) {
    Purge();
    foreground_.reserve(size_t(std::max(capacity, 0)));
    Capacity = capacity;
    WeightCapacity = weightCapacity;
  }

  int32_t Count() const { return CommitCount() + UncommitCount(); }
  int32_t CommitCount() const { return int32_t(foreground_.size()); }
  int32_t UncommitCount() const { return int32_t(background_.size()); }
  std::vector<Entry> GetEnumerator() const {  // those in use, then the others, the last released first
    std::vector<Entry> entries;
    for (auto& [key, entry] : foreground_) entries.push_back(entry);
    entries.insert(entries.end(), background_.begin(), background_.end());
    return entries;
  }

  FLAG TryGetValue(const TKey& key, Entry& refData) const {
    AssertMainThread();
    if (auto found = foreground_.find(key); found != foreground_.end()) {
      refData = found->second;
      return Committed;
    }
    auto found = std::ranges::find_if(background_, [&](const Entry& entry) { return entry->Key == key; });
    refData = found == background_.end() ? nullptr : *found;
    return refData ? Uncommitted : Null;
  }
  FLAG QueryState(const TKey& key) const {
    Entry entry;
    return TryGetValue(key, entry);
  }
  bool Contains(const TKey& key) const { return QueryState(key) != Null; }
  bool IsCommitted(const TKey& key) const { return QueryState(key) == Committed; }
  bool IsUncommitted(const TKey& key) const { return QueryState(key) == Uncommitted; }
  int32_t GetReferenceCount(const TKey& key) const {  // -1: not here
    Entry entry;
    return TryGetValue(key, entry) == Null ? -1 : entry->RefCount;
  }

  // Try Commit first: this one doesn't look for a kept entry of the same key. Fails when everything is in use.
  Entry Add(const TKey& key, TValue value, int32_t weight, bool isCommit = true) {
    CheckWeight(weight, nullptr);
    auto entry = std::make_shared<RefData>(RefData{key, std::move(value), std::max(weight, 0)});
    if (isCommit) {
      if (!foreground_.emplace(key, entry).second)
        throw std::invalid_argument("PoolDictionary Error: the key is already in use");
      entry->AddRef();
      entry->AddForegroundGeneration();
    } else {
      Keep(entry);
    }
    WeightCurrent += entry->Weight;
    return entry;
  }
  Entry Commit(const TKey& key) {  // one more reference; null when the key isn't here
    Entry entry;
    FLAG state = TryGetValue(key, entry);
    if (state == Null) return nullptr;
    entry->AddRef();
    if (state == Uncommitted) {
      entry->AddForegroundGeneration();
      TakeFromKept(*entry);
      foreground_.emplace(entry->Key, entry);
    }
    return entry;
  }

  // Gives a reference back, or all with `force`. True when the entry was in use.
  bool Decommit(const TKey& key, bool force) {
    AssertMainThread();
    auto found = foreground_.find(key);
    if (found == foreground_.end()) return false;
    if (Entry entry = found->second; force || entry->ReleaseRef()) {
      entry->Discard();
      foreground_.erase(found);
      Keep(entry);
    }
    return true;
  }
  // The same for a reference taken in that generation. It is gone when the entry was without use meanwhile: the
  // references of today belong to others.
  bool DecommitWithGeneration(const TKey& key, int32_t foregroundGeneration) {
    auto found = foreground_.find(key);
    if (found == foreground_.end() || found->second->ForegroundGeneration != foregroundGeneration) return false;
    return Decommit(key, false);
  }
  void DecommitForceAll() {
    for (auto& [key, entry] : foreground_) {
      entry->Discard();
      Keep(entry);
    }
    foreground_.clear();
  }

  bool ModifyWeight(const TKey& key, int32_t weight) {
    Entry entry;
    if (TryGetValue(key, entry) == Null) return false;
    LoseWeight(*entry);
    if (weight > 0) CheckWeight(weight, entry);
    entry->Weight = std::max(weight, 0);
    WeightCurrent += entry->Weight;
    return true;
  }

  bool Remove(const TKey& key) {  // whether in use or not; handles keep what they hold
    Entry entry;
    FLAG state = TryGetValue(key, entry);
    if (state == Null) return false;
    if (state == Uncommitted) {
      TakeFromKept(*entry);
    } else {
      entry->Discard();
      foreground_.erase(key);
    }
    LoseWeight(*entry);
    return true;
  }
  void RemoveUnusedAll() {
    while (!background_.empty()) Drop(background_.back());
  }
  void Purge() {  // queued releases stay queued
    for (auto& [key, entry] : foreground_) entry->Discard();
    foreground_.clear();
    RemoveUnusedAll();
    WeightCurrent = 0;
  }

  // Makes room for that weight. `modify` is the entry that is about to get it, null for a new one.
  void CheckWeight(int32_t weight, const Entry& modify) {
    AssertMainThread();
    if (!NeedsRoom(weight)) return;
    if (background_.empty() && !modify && !foreground_.empty())
      throw std::overflow_error("PoolDictionary Error: overflow");
    for (auto next = background_.end(); next != background_.begin() && NeedsRoom(weight);) {
      Entry entry = *--next;
      if (entry == modify) continue;
      ++next;
      Drop(entry);
    }
  }

  // Releases from other threads. The cache's owner applies them once a frame.
  void InternalAddGarbage(const TKey& key, int32_t foregroundGeneration) {
    std::lock_guard lock(garbageSync_);
    garbageList_.push_back({key, foregroundGeneration});
  }
  void InternalClearGarbages() {
    std::lock_guard lock(garbageSync_);
    garbageList_.clear();
  }
  void UpdateGarbages() {
    std::lock_guard lock(garbageSync_);
    for (auto& garbage : garbageList_) DecommitWithGeneration(garbage.Key, garbage.ForegroundGeneration);
    garbageList_.clear();
  }

 private:
  std::unordered_map<TKey, Entry> foreground_;  // in use
  std::list<Entry> background_;                 // not in use, the last released first
  std::mutex garbageSync_;
  std::vector<GarbageData> garbageList_;

  bool NeedsRoom(int32_t weight) const {
    return Count() >= Capacity || (weight >= 1 && WeightCapacity >= 1 && WeightCurrent + weight >= WeightCapacity);
  }
  void LoseWeight(const RefData& entry) { WeightCurrent = std::max<int64_t>(WeightCurrent - entry.Weight, 0); }
  void Keep(const Entry& entry) {
    background_.push_front(entry);
    entry->InternalBackgroundNode = background_.begin();
  }
  void TakeFromKept(RefData& entry) {
    background_.erase(*entry.InternalBackgroundNode);
    entry.InternalBackgroundNode.reset();
  }
  void Drop(Entry entry) {
    TakeFromKept(*entry);
    LoseWeight(*entry);
  }
};

// Holds one reference to one entry. Gives it back when it is closed; one that is only dropped, on whatever thread,
// gives it back with the cache's next UpdateGarbages.
template <class TKey, class TValue>
class PoolDictionaryAutoObj {
 public:
  using Cache = PoolDictionary<TKey, TValue>;
  std::shared_ptr<Cache> Dictionary;  // null: what it holds belongs to no cache

  PoolDictionaryAutoObj() = default;
  PoolDictionaryAutoObj(const PoolDictionaryAutoObj&) = delete;
  virtual ~PoolDictionaryAutoObj() {
    if (Dictionary && refData_) Dictionary->InternalAddGarbage(refData_->Key, takenIn_);
  }

  TKey Key() const { return refData_ ? refData_->Key : TKey(); }
  TValue Value() const { return refData_ ? refData_->Value : TValue(); }
  int32_t Generation() const { return refData_ ? refData_->ForegroundGeneration : -1; }
  int32_t RefCount() const { return Dictionary ? Dictionary->GetReferenceCount(Key()) : -2; }

  void Open(const TKey& key, TValue value, int32_t weight, std::shared_ptr<Cache> dictionary) {  // a new entry
    AutoDecommit();
    if (!dictionary) return ForceSet(key, std::move(value), weight);
    auto entry = dictionary->Add(key, std::move(value), weight);
    Hold(std::move(entry), std::move(dictionary));
  }
  void ForceSet(const TKey& key, TValue value, int32_t weight) {
    AutoDecommit();
    Hold(std::make_shared<typename Cache::RefData>(typename Cache::RefData{key, std::move(value), weight}), nullptr);
  }
  bool Commit(const TKey& key, std::shared_ptr<Cache> dictionary) {  // an entry that is there; false when it isn't
    auto entry = dictionary ? dictionary->Commit(key) : nullptr;
    AutoDecommit();  // only now: the same entry may be wanted again
    if (entry) Hold(std::move(entry), std::move(dictionary));
    return refData_ != nullptr;
  }
  virtual bool ModifyWeight(int32_t weight) { return Dictionary && Dictionary->ModifyWeight(Key(), weight); }

  void Close() { AutoDecommit(); }
  void AutoDecommit() {
    if (Dictionary && refData_) Dictionary->Decommit(refData_->Key, false);
    Hold(nullptr, nullptr);
  }

 private:
  typename Cache::Entry refData_;
  int32_t takenIn_ = 0;  // its generation then; the main thread may raise the entry's own while this is dropped

  void Hold(typename Cache::Entry entry, std::shared_ptr<Cache> dictionary) {
    refData_ = std::move(entry);
    takenIn_ = Generation();
    Dictionary = std::move(dictionary);
  }
};

}  // namespace Ext::Collection

using Ext::Collection::PoolDictionary;
using Ext::Collection::PoolDictionaryAutoObj;
