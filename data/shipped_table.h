#pragma once
#include "data/open_storage.h"
#include "foundation/csv.h"

// Opens a table with one of the CSV files that came with the game, until the downloaded one takes its place. Such a
// file has three rows of headings, and `skipColumns` columns for those who edit it. One that can't be read leaves the
// table empty.
template <class K, class V>
void OpenShippedTable(std::string_view name, const std::vector<TypeUtility::CsvToJsonParseInfo>& columns,
                      int32_t skipColumns, const typename Storage<K, V>::GetKeyCallback& keyOf) {
  std::optional<std::string> json;
  try {
    json = TypeUtility::CsvToJson(Resources::text(name), columns, false, 3, skipColumns);
  } catch (const std::exception& error) {
    DebugX::LogWarning("{0}: {1}", name, error);
    json = "[]";
  }
  OpenStorage<K, V>(json.value_or(""), keyOf);
}
