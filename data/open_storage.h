#pragma once
#include "data/storage.h"
#include "foundation/log.h"

// Master tables are opened under this tag, shipped and downloaded ones alike: the later one replaces the earlier, and
// one call closes all.
inline constexpr std::string_view assetTag = "Asset";

void LogUnreadableTable(std::string_view record, std::string_view jsonText, const std::exception&);

// Puts the records of a JSON array into their table. What can't be read opens the table empty, with two warnings.
template <class K, class V>
bool OpenStorage(std::string_view jsonText, const typename Storage<K, V>::GetKeyCallback& getKey) {
  std::vector<Shared<V>> records;
  bool isRead = true;
  try {
    for (auto& record : fromText<std::vector<V>>(jsonText)) records.push_back(std::make_shared<V>(std::move(record)));
  } catch (const std::exception& error) {
    LogUnreadableTable(kinds::nameOf<V>(), jsonText, error);
    records.clear();
    isRead = false;
  }
  Storage<K, V>::Open(records, getKey, std::string(assetTag));
  return isRead;
}
