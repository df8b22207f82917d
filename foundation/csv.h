#pragma once
#include "engine/std.h"

namespace TypeUtility {

struct CsvToJsonParseInfo {  // what becomes of one column
  std::string key;           // empty: none
  enum TYPE {
    Plain,      // the cell as it is: a number, true, false, ...
    String,     // the cell between quotes; nothing in it is escaped, so it is JSON text already
    ArrayOpen,  // the four others take no cell
    ArrayClose,
    ObjectOpen,
    ObjectClose
  } type = Plain;
};

// Turns a shipped table into a JSON array with an object for each row, which has no keys for empty cells. Commas stand
// behind the last values too: only our own reader takes it. An empty line ends the table; a row with too few cells is
// out-of-range.
std::optional<std::string> CsvToJson(std::optional<std::string_view> csv, const std::vector<CsvToJsonParseInfo>& rules,
                                     bool useIndent, int32_t skipRows, int32_t skipColumns);

}  // namespace TypeUtility
