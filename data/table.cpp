/*
 * Keeps the tables behind Storage, with records held as void pointers so that one body serves all
 * record types with the same key. A Table pairs a hash map, which owns the entries and finds them
 * by key, with a linked list of raw pointers that keeps their order; both must change together. A
 * Slot holds the table that is open now. Its lock guards only that pointer, not the contents, and
 * whoever got a table from Get keeps it alive after it was replaced or closed.
 */
#include "data/table.h"

#include "foundation/log.h"
#include "foundation/string.h"

namespace Tables {

namespace {

template <class K>
constexpr std::string_view keyType = std::same_as<K, int16_t>   ? "Int16"
                                     : std::same_as<K, int32_t> ? "Int32"
                                     : std::same_as<K, int64_t> ? "Int64"
                                                                : "String";

std::string KeyText(const std::string& key) { return key; }
std::string KeyText(int64_t key) { return std::to_string(key); }

}  // namespace

// --- Table

template <class K>
void Table<K>::Dispose() {
  slot_.Close();
}

template <class K>
Entry<K>* Table<K>::Find(const K& key) const {
  auto found = entries_.find(key);
  return found == entries_.end() ? nullptr : found->second.get();
}

template <class K>
bool Table<K>::Append(const K& key, std::shared_ptr<void> record) {
  // One look-up both tests for the key and reserves its place, so a duplicate leaves the table,
  // the order and the change counter as they were.
  auto [place, isNew] = entries_.try_emplace(key);
  if (!isNew) return false;
  auto entry = std::make_shared<Entry<K>>();
  // self lets Storage::Node turn a raw pointer back into a shared one. It has to be weak: an entry
  // that owned itself would never be freed.
  entry->key = key, entry->record = std::move(record), entry->self = entry;
  entry->previous = last;
  (last ? last->next : first) = entry.get();
  last = entry.get();
  place->second = std::move(entry);
  ++count, ++changes;
  return true;
}

template <class K>
bool Table<K>::Remove(const K& key) {
  auto found = entries_.find(key);
  if (found == entries_.end()) return false;
  // The entry is unlinked before erase, which may destroy it. With A, B, C, removing B joins A and
  // C; removing A has no previous entry to mend, so first becomes B.
  auto& entry = *found->second;
  (entry.previous ? entry.previous->next : first) = entry.next;
  (entry.next ? entry.next->previous : last) = entry.previous;
  // A Node may still hold this entry, and its raw links would dangle once the neighbours are gone.
  entry.next = entry.previous = nullptr;
  entries_.erase(found);
  --count, ++changes;
  return true;
}

template <class K>
void Table<K>::Clear() {
  for (auto& [key, entry] : entries_) entry->next = entry->previous = nullptr;
  entries_.clear();
  first = last = nullptr;
  // The counter goes up rather than back to 0, so that a Sequence under way notices the change.
  count = 0, ++changes;
}

// --- Slot

template <class K>
typename Slot<K>::Opened Slot<K>::Get() const {
  std::lock_guard hold(lock_);
  return opened_;
}

template <class K>
void Slot<K>::Put(Opened table, std::string tag) {
  // An empty tag keeps the one the table has, which is "Storage" by default.
  if (!tag.empty()) table->tag = std::move(tag);
  Opened former;
  {
    std::lock_guard hold(lock_);
    former = std::exchange(opened_, table);
  }
  // Done after the lock is released: Dispose leads to Close, which takes the same mutex, and that
  // one can't be taken twice by a thread. The former table goes by its own tag, which may differ
  // from the new one.
  if (former) DisposeMap::RemoveObject(former->tag, *former);
  DisposeMap::AddObject(table->tag, table);
}

template <class K>
void Slot<K>::Close() {
  Opened former;
  {
    std::lock_guard hold(lock_);
    former = std::move(opened_);
    opened_ = nullptr;
  }
  if (former) DisposeMap::RemoveObject(former->tag, *former);
}

template <class K>
std::string Slot<K>::Name() const {
  return fmt::format("Storage<{}, {}>", keyType<K>, type.name);
}

template <class K>
std::string Slot<K>::Failure(std::string_view operation, const std::string& arguments, std::string_view reason) const {
  return fmt::format("{}.{}({}) FAILED: {}", Name(), operation, arguments, reason);
}

template <class K>
void Slot<K>::Add(const K& key, std::shared_ptr<void> record) {
  auto toJson = [&](const void* r) { return r ? StringExtension::FormatJson(type.toJson(r)) : std::string("null"); };
  // A lambda, so that the record is turned into JSON only when there is a failure to report.
  auto arguments = [&] { return KeyText(key) + ", " + toJson(record.get()); };
  auto table = Get();
  if (!table) throw InvalidOperation(Failure("Add", arguments(), "NOT OPENED"));
  if (auto there = table->Find(key)) {
    // Numbers stand in the JSON as they are, so key 7 gives {"Key":7,...}; a text key goes through
    // Json first.
    std::string keyJson = std::same_as<K, std::string> ? Json(KeyText(key)).text() : KeyText(key);
    auto entry = fmt::format("{{\"Key\":{},\"Value\":{}}}", keyJson,
                             there->record ? type.toJson(there->record.get()) : std::string("null"));
    throw std::invalid_argument(Failure("Add", arguments(), "DUPLICATE:" + StringExtension::FormatJson(entry)));
  }
  table->Append(key, std::move(record));
}

template <class K>
void Slot<K>::AddArray(Table<K>& table, size_t count,
                       const std::function<std::pair<K, std::shared_ptr<void>>(size_t)>& get) const {
  for (size_t i = 0; i < count; ++i) {
    std::pair<K, std::shared_ptr<void>> row;
    // Tells the handler whether row was filled: when get itself throws, there is no key or record
    // to log.
    bool hasKey = false;
    try {
      row = get(i);
      hasKey = true;
      // row.second is copied, not moved, because the handler may still print it. The first record
      // with a key wins: for keys 1, 2, 1 the row with index 2 is logged and left out, and the
      // loop goes on.
      if (!table.Append(row.first, row.second))
        throw std::invalid_argument(fmt::format("the key {} is there already", KeyText(row.first)));
    } catch (const std::exception& error) {
      DebugX::LogWarning(Failure("AddArray", fmt::format("{}[], GetKeyCallback", type.name), "EXCEPTION, IDX:") +
                         std::to_string(i));
      DebugX::LogError(error.what());
      if (hasKey)
        DebugX::LogWarning("K:" + KeyText(row.first) +
                           ", V:" + StringExtension::FormatJson(type.toJson(row.second.get())));
    }
  }
}

// The bodies of the templates are in this file and the header declares them extern, so a new key
// type needs a line here and there, and a name in keyType.
template class Table<int16_t>;
template class Table<int32_t>;
template class Table<int64_t>;
template class Table<std::string>;
template class Slot<int16_t>;
template class Slot<int32_t>;
template class Slot<int64_t>;
template class Slot<std::string>;

}  // namespace Tables
