/*
 * Cuts a text into lines, the lines into cells, and turns the cells into values stored under the
 * headings of the first line. Lines and cells are views into the text, while the result owns its
 * contents, so the text has to live only until Parse returns.
 */
#include "ar/korrimo/csv_reader.h"

#include <charconv>

#include "content/bundles.h"
#include "foundation/string.h"

namespace korrimo {

namespace {

// Quotes are not looked at here, so a line break inside of quotes ends the row as well.
std::vector<std::string_view> LinesOf(std::string_view text) {
  std::vector<std::string_view> lines;
  for (size_t begin = 0;;) {
    size_t end = text.find_first_of("\r\n", begin);
    // On the last line npos - begin is more than what is left, and substr stops at the end. A
    // closing line break yields one more, empty line, which Parse skips.
    lines.push_back(text.substr(begin, end - begin));
    if (end == text.npos) return lines;
    // Two different break characters in a row are one break, as in "\r\n"; two equal ones, as in
    // "\n\n", are two, with an empty line between.
    bool isPair =
        end + 1 < text.size() && text[end] != text[end + 1] && (text[end + 1] == '\r' || text[end + 1] == '\n');
    begin = end + (isPair ? 2 : 1);
  }
}

// At each comma with an even number of quotes behind it.
std::vector<std::string_view> CellsOf(std::string_view line) {
  std::vector<std::string_view> cells;
  // Counts the quotes still ahead. In a,"b,c",d there are 2 left at the first comma, 1 at the
  // second and 0 at the third, so only the first and third part cells.
  auto quotes = std::ranges::count(line, '"');
  size_t begin = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '"') --quotes;
    if (line[i] != ',' || quotes % 2 != 0) continue;
    cells.push_back(line.substr(begin, i - begin));
    begin = i + 1;
  }
  cells.push_back(line.substr(begin));
  return cells;
}

Json ValueOf(std::string_view cell) {
  while (cell.starts_with('"')) cell.remove_prefix(1);
  while (cell.ends_with('"')) cell.remove_suffix(1);
  std::string text(cell);
  std::erase(text, '\\');
  // Quotes are gone by now, so "12" in quotes becomes a number too. Whole numbers are tried first,
  // and from_chars must reach the end of the text: 1.5 is a number, 1.5s stays a text.
  if (auto whole = StringExtension::TryParse<int32_t>(text)) return *whole;
  double number;
  auto end = text.data() + text.size();
  if (auto read = std::from_chars(text.data(), end, number); read.ec == std::errc() && read.ptr == end) return number;
  return text;
}

}  // namespace

std::vector<CSVReader::Row> CSVReader::Parse(std::string_view text) {
  auto lines = LinesOf(text);
  std::vector<Row> rows;
  if (lines.size() <= 1) return rows;
  auto header = CellsOf(lines.front());
  for (auto line : std::span(lines).subspan(1)) {
    auto cells = CellsOf(line);
    // An empty first cell drops the whole row, whatever the others hold. The raw cell is tested,
    // so one that holds just a pair of quotes keeps its row.
    if (cells.front().empty()) continue;
    auto& row = rows.emplace_back();
    // A short row lacks the later headings, and surplus cells are ignored. If a heading occurs
    // twice, the later cell wins.
    for (size_t i = 0; i < std::min(header.size(), cells.size()); ++i)
      row.insert_or_assign(std::string(header[i]), ValueOf(cells[i]));
  }
  return rows;
}

std::vector<CSVReader::Row> CSVReader::Read(const std::string& file) {
  auto text = AssetLoader::LoadText(file, AssetLoader::Resource_Type::Csv);
  return text ? Parse(*text) : std::vector<Row>();
}

}  // namespace korrimo
