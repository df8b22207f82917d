#pragma once
#include "data/table.h"
#include "foundation/record.h"

// Every record of one type by its key: the master tables, and what the server says of the signed-in player. There is
// one table for each pair of key and record.
//
//   if (auto music = Storage<int16_t, MusicData>::Find(code)) ...            // null when there is no such song
//   for (auto music : Storage<int16_t, MusicData>::Values()) ...            // in the order of the file
//
// Records are shared: whoever holds one keeps it, also after its table was closed. One thread changes a table at a
// time; opening it anew doesn't disturb others that read the former one.
template <class K, class V>
class Storage {
  using Table = Tables::Table<K>;
  using Entry = Tables::Entry<K>;
  using Opened = std::shared_ptr<Table>;

 public:
  using GetKeyCallback = std::function<K(const V&)>;

  // A place in the order. False beyond either end, and its neighbours are gone once the record was removed.
  class Node {
   public:
    Node() = default;
    explicit operator bool() const { return bool(entry_); }
    const K& Key() const { return entry_->key; }
    Shared<V> Value() const { return std::static_pointer_cast<V>(entry_->record); }
    Node Next() const { return {table_, entry_->next}; }
    Node Previous() const { return {table_, entry_->previous}; }
    bool operator==(const Node& o) const { return entry_ == o.entry_; }

   private:
    friend class Storage;
    Node(Opened table, Entry* entry) : table_(std::move(table)), entry_(entry ? entry->self.lock() : nullptr) {}
    Opened table_;
    std::shared_ptr<Entry> entry_;
  };

  static bool IsOpened() { return bool(slot().Get()); }
  static int32_t Count() {
    auto table = slot().Get();
    return table ? int32_t(table->count) : 0;
  }

  // These throw InvalidOperation while the table is closed.
  static Shared<V> Find(const K& key) {
    auto table = OpenedFor("Find", key);
    auto entry = table->Find(key);
    return entry ? std::static_pointer_cast<V>(entry->record) : nullptr;
  }
  static bool Contains(const K& key) { return OpenedFor("Contains", key)->Find(key); }
  static bool Remove(const K& key) { return OpenedFor("Remove", key)->Remove(key); }
  static void Add(const K& key, Shared<V> record) { slot().Add(key, std::move(record)); }  // throws for a known key too
  static void AddArray(const std::vector<Shared<V>>& records, const GetKeyCallback& getKey) {
    auto table = OpenedFor("AddArray", fmt::format("{}[], GetKeyCallback", slot().type.name));
    Fill(*table, records, getKey);
  }

  static void Clear() {
    if (auto table = slot().Get()) table->Clear();
  }
  static Node First() {
    auto table = slot().Get();
    return table ? Node(table, table->first) : Node();
  }
  static Node Last() {
    auto table = slot().Get();
    return table ? Node(table, table->last) : Node();
  }

  // Replaces an open table. Faulty records are logged and left out. Without a tag it is "Storage".
  static void Open(const std::vector<Shared<V>>& records, const GetKeyCallback& getKey, std::string tag = {}) {
    auto table = std::make_shared<Table>(slot());
    Fill(*table, records, getKey);
    slot().Put(std::move(table), std::move(tag));
  }
  static void Close() { slot().Close(); }

  // Walks that take the table which is open when they begin. Changing its contents meanwhile makes the next step throw
  // InvalidOperation; closing or opening it anew doesn't disturb them.
  template <class Get>
  class Sequence {
   public:
    class Iterator {
     public:
      Iterator() = default;
      explicit Iterator(Opened table) : table_(std::move(table)) {
        if (table_) at_ = table_->first, changes_ = table_->changes;
      }
      auto operator*() const { return Get{}(*at_); }
      Iterator& operator++() {
        if (table_->changes != changes_)
          throw InvalidOperation(slot().Name() + " was changed while somebody walked through it");
        at_ = at_->next;
        return *this;
      }
      bool operator==(std::default_sentinel_t) const { return !at_; }

     private:
      Opened table_;
      Entry* at_ = nullptr;
      uint64_t changes_ = 0;
    };
    Iterator begin() const { return Iterator(slot().Get()); }
    std::default_sentinel_t end() const { return {}; }
  };
  struct GetValue {
    Shared<V> operator()(const Entry& e) const { return std::static_pointer_cast<V>(e.record); }
  };
  struct GetKey {
    K operator()(const Entry& e) const { return e.key; }
  };
  struct GetPair {
    std::pair<K, Shared<V>> operator()(const Entry& e) const { return {e.key, GetValue{}(e)}; }
  };
  static Sequence<GetValue> Values() { return {}; }
  static Sequence<GetKey> Keys() { return {}; }
  static Sequence<GetPair> KeyValues() { return {}; }

  // Where the open table is: for what treats the tables of all records alike.
  static Tables::Slot<K>& slot() {
    static Tables::Slot<K> here({kinds::nameOf<V>(), [](const void* r) { return toText(*static_cast<const V*>(r)); }});
    return here;
  }

 private:
  static Opened OpenedFor(std::string_view operation, const auto& argument) {
    if (auto table = slot().Get()) return table;
    throw InvalidOperation(slot().Failure(operation, fmt::format("{}", argument), "NOT OPENED"));
  }
  static void Fill(Table& table, const std::vector<Shared<V>>& records, const GetKeyCallback& getKey) {
    slot().AddArray(table, records.size(), [&](size_t i) {
      if (!records[i]) throw NullArgument("no record");
      return std::pair<K, std::shared_ptr<void>>(getKey(*records[i]), records[i]);
    });
  }
};

// Bases of the master records: the key that the server calls "code".
struct IAsset {
  int16_t code = 0;
  static const JsonFields& Fields();
};
struct IAsset32 {
  int32_t code32 = 0;
  static const JsonFields& Fields();
};
struct IAsset64 {
  int64_t code64 = 0;
  static const JsonFields& Fields();
};
struct IAssetStr {
  std::string codeStr;
  static const JsonFields& Fields();
};
