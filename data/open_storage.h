#pragma once
#include "data/storage.h"
#include "foundation/log.h"

// Master tables are opened under this tag, shipped and downloaded ones alike: the later one replaces the earlier, and
// one call closes all.
inline constexpr std::string_view assetTag = "Asset";

void LogUnreadableTable(std::string_view record, std::string_view jsonText, const std::exception&);

// Puts the records of a JSON array into their table. What can't be read opens the table empty, and is thrown.
template <class K, class V>
void ReplaceStorage(std::string_view jsonText, const typename Storage<K, V>::GetKeyCallback& getKey) {
  std::vector<Shared<V>> records;
  try {
    records = fromText<std::vector<Shared<V>>>(jsonText);
  } catch (...) {
    Storage<K, V>::Open({}, getKey, std::string(assetTag));
    throw;
  }
  Storage<K, V>::Open(records, getKey, std::string(assetTag));
}

// The same for tables that are shipped with the game: two warnings instead of an error.
template <class K, class V>
bool OpenStorage(std::string_view jsonText, const typename Storage<K, V>::GetKeyCallback& getKey) {
  try {
    ReplaceStorage<K, V>(jsonText, getKey);
    return true;
  } catch (const std::exception& error) {
    LogUnreadableTable(kinds::nameOf<V>(), jsonText, error);
    return false;
  }
}
