/*
 * Turns CSV text into JSON text in one pass, row by row. The reader cuts a line off the front of
 * the remaining text and splits it into cells; then the rules run in order over that row, value
 * rules taking the next cell and bracket rules only writing. Line breaks are found before quotes
 * are looked at, so a quoted cell can't span lines.
 */
#include "foundation/csv.h"

#include "foundation/string.h"

namespace {

// The cell at `at`, which moves to the comma behind it.
void ReadCell(std::string_view line, size_t& at, std::string& cell) {
  cell.clear();
  if (at < line.size() && line[at] == '"') {
    // Ends at the closing quote or, without one, at the end of the line: `"a""b",c` gives a"b.
    for (++at; at < line.size(); ++at) {
      if (line[at] == '"' && line.substr(at + 1, 1) != "\"") break;
      if (line[at] == '"') ++at;  // two stand for one
      cell += line[at];
    }
    // Whatever stands between the closing quote and the comma is dropped.
    at = line.find(',', at);
  } else {
    size_t start = at;
    at = line.find(',', at);
    cell = line.substr(start, at - start);
  }
  at = std::min(at, line.size());
}

// Reads the next line into `cells`. No, at the end of the text or at an empty line.
bool ReadRow(std::string_view& rest, std::vector<std::string>& cells) {
  auto line = rest.substr(0, rest.find_first_of("\r\n"));
  rest.remove_prefix(line.size());
  rest.remove_prefix(rest.starts_with("\r\n") ? 2 : rest.empty() ? 0 : 1);

  size_t count = 0;
  // With `<=`, a comma at the end opens one more, empty cell: `a,` has two cells, `a` one.
  for (size_t at = 0; !line.empty() && at <= line.size(); ++at, ++count) {
    if (count == cells.size()) cells.emplace_back();
    ReadCell(line, at, cells[count]);
  }
  // The strings are used again for each row; those left from a longer one must go, since the
  // caller tests the number of cells.
  cells.resize(count);
  return count > 0;
}

class Writer {
 public:
  explicit Writer(bool useIndent) : useIndent_(useIndent) {}

  void Line(std::initializer_list<std::string_view> parts) {
    if (useIndent_) StringExtension::AppendIndent(text_, level_);
    for (auto part : parts) text_ += part;
    if (useIndent_) text_ += '\n';
  }
  void Open(std::string_view bracket) {
    Line({bracket});
    ++level_;
  }
  void Close(std::string_view bracket) {
    // Before the bracket is written, so that it lines up with its opening one.
    --level_;
    Line({bracket});
  }
  std::string Take() { return std::move(text_); }

 private:
  std::string text_;
  bool useIndent_;
  int32_t level_ = 0;
};

}  // namespace

std::optional<std::string> TypeUtility::CsvToJson(std::optional<std::string_view> csv,
                                                  const std::vector<CsvToJsonParseInfo>& rules, bool useIndent,
                                                  int32_t skipRows, int32_t skipColumns) {
  if (!csv) return {};
  std::vector<std::string> keys;
  for (auto& rule : rules) keys.push_back(rule.key.empty() ? "" : "\"" + rule.key + "\": ");

  Writer json(useIndent);
  json.Open("[");
  std::vector<std::string> cells;
  // Skipped rows count too, so the error below gives the place in the whole text, from 1.
  for (int32_t row = 1; ReadRow(*csv, cells); ++row) {
    if (row <= skipRows || rules.empty()) continue;
    json.Open("{");
    size_t column = size_t(skipColumns);
    for (size_t i = 0; i < rules.size(); ++i) {
      switch (rules[i].type) {
        case CsvToJsonParseInfo::Plain:
        case CsvToJsonParseInfo::String: {
          if (column >= cells.size())
            throw std::out_of_range(
                fmt::format("row {} has {} cells and none for \"{}\"", row, cells.size(), rules[i].key));
          // Moves on even past an empty cell, which keeps later rules on their columns. With one
          // column skipped, `x,,Bob` and the rules id, name give only the name.
          auto& cell = cells[column++];
          std::string_view quote = rules[i].type == CsvToJsonParseInfo::String ? "\"" : "";
          if (!cell.empty()) json.Line({keys[i], quote, cell, quote, ","});
          break;
        }
        case CsvToJsonParseInfo::ArrayOpen:
        case CsvToJsonParseInfo::ObjectOpen:
          json.Line({keys[i]});
          json.Open(rules[i].type == CsvToJsonParseInfo::ArrayOpen ? "[" : "{");
          break;
        case CsvToJsonParseInfo::ArrayClose:
          json.Close("],");
          break;
        case CsvToJsonParseInfo::ObjectClose:
          json.Close("},");
          break;
      }
    }
    json.Close("},");
  }
  json.Close("]");
  return json.Take();
}
