#pragma once
#include "foundation/json.h"

// Tables of the outside studio: a line of headings, then a row a line. A comma inside of quotes parts nothing.
namespace korrimo::CSVReader {

using Row = std::map<std::string, Json, std::less<>>;  // by heading: a whole number, another number, or a text

std::vector<Row> Parse(std::string_view text);
std::vector<Row> Read(const std::string& file);  // that came with the game; none when it is missing

}  // namespace korrimo::CSVReader
