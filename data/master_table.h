#pragma once
#include "data/records/all.h"

struct MasterTableError : std::runtime_error {
  using runtime_error::runtime_error;
};

// Opens a table with a file of the content server: a JSON array, encrypted for the local cache, as Base64, in gzip. The
// main thread may read the table meanwhile: it finds the former one or the new one.
//
// False, when the file was encrypted under another key. That, and an error in one of the outer layers, leaves what was
// open. An error in the JSON leaves the table open and empty. Throws MasterTableError.
bool ParseMasterTable(const RecordTable&, std::string_view dataBytes);
