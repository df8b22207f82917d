#pragma once
#include "foundation/record.h"

// One master table, its records seen only through their fields: for what is done to all tables alike.
struct RecordTable {
  using Records = std::vector<std::shared_ptr<void>>;

  std::string_view name;  // also that of the record type
  std::string_view file;  // where the download is kept, in the data folder

  Records Read(std::string_view jsonText) const;  // an array of records; throws JsonError
  void (*Open)(const Records&);                   // as Storage, with the assetTag; the former table makes way

  const JsonKind& kind;  // of a record
  std::shared_ptr<void> (*make)();
};

const std::vector<RecordTable>& RecordTables();
const RecordTable* FindRecordTable(std::string_view name);  // null when there is none
