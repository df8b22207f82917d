#pragma once
#include "data/dispose_map.h"
#include "foundation/types.h"

// The inside of Storage<K, V>, written once for all record types.
namespace Tables {

// What the texts of errors and logs say of a record type.
struct RecordType {
  std::string_view name;
  std::string (*toJson)(const void* record);
};

template <class K>
struct Entry {
  K key;
  std::shared_ptr<void> record;
  std::weak_ptr<Entry> self;
  Entry *next = nullptr, *previous = nullptr;
};

template <class K>
class Slot;

// One opened table: records by key, and in the order in which they came.
template <class K>
class Table : public IDisposable, public std::enable_shared_from_this<Table<K>> {
 public:
  Table(Slot<K>& slot) : slot_(slot) {}
  void Dispose() override;  // closes whatever is open in its place

  Entry<K>* Find(const K&) const;
  bool Append(const K&, std::shared_ptr<void> record);  // false when the key is there already
  bool Remove(const K&);
  void Clear();

  Entry<K>*first = nullptr, *last = nullptr;
  size_t count = 0;
  uint64_t changes = 0;
  std::string tag = "Storage";

 private:
  Slot<K>& slot_;
  std::unordered_map<K, std::shared_ptr<Entry<K>>> entries_;
};

// The place of a table: what is open there now, or nothing. A table is filled before it takes the place of the former
// one, so a look-up on another thread finds one of both.
template <class K>
class Slot {
 public:
  explicit Slot(RecordType type) : type(type) {}

  using Opened = std::shared_ptr<Table<K>>;
  Opened Get() const;
  void Put(Opened, std::string tag);
  void Close();

  std::string Name() const;  // "Storage<Int16, MusicData>"
  std::string Failure(std::string_view operation, const std::string& arguments, std::string_view reason) const;
  void Add(const K&, std::shared_ptr<void> record);
  // A record without a key, or with one that is there already, is logged and left out.
  void AddArray(Table<K>&, size_t count, const std::function<std::pair<K, std::shared_ptr<void>>(size_t)>& get) const;

  const RecordType type;

 private:
  mutable std::mutex lock_;
  Opened opened_;
};

extern template class Table<int16_t>;
extern template class Table<int32_t>;
extern template class Table<int64_t>;
extern template class Table<std::string>;
extern template class Slot<int16_t>;
extern template class Slot<int32_t>;
extern template class Slot<int64_t>;
extern template class Slot<std::string>;

}  // namespace Tables
