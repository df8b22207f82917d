#include "ar/korrimo/quiz_text_manager.h"

#include <fstream>

#include "foundation/log.h"

namespace korrimo {

namespace {

const Json& Cell(const std::vector<CSVReader::Row>& rows, size_t row, const char* column) {
  auto found = rows[row].find(column);
  if (found == rows[row].end()) throw std::invalid_argument(fmt::format("row {} has no {}", row + 1, column));
  return found->second;
}

int64_t Number(const std::vector<CSVReader::Row>& rows, size_t row, const char* column) {
  auto& cell = Cell(rows, row, column);
  if (auto number = cell.as<int64_t>()) return *number;
  throw std::invalid_argument(fmt::format("row {}: {} is no whole number: {}", row + 1, column, cell.text()));
}

// A text that reads as a number is still a text here.
std::string Words(const std::vector<CSVReader::Row>& rows, size_t row, const char* column) {
  auto& cell = Cell(rows, row, column);
  auto text = cell.as<std::string>();
  return Json(text ? *text : cell.text()).text();
}

}  // namespace

std::string quiz_TextManager::CSVtoJSON(const std::vector<CSVReader::Row>& rows) {
  std::string contents = "[\n";
  for (size_t i = 0; i < rows.size(); ++i) {
    size_t texts = i % NumberofQuiz;
    contents += fmt::format(
        "{{\n    \"Code\": {},\n    \"GroupCode\": {},\n    \"MemberCode\": {},\n    \"Answer\": {},\n"
        "    \"Context\": {},\n    \"AnswerContext\": [\n        {},\n        {}\n    ]\n}}{}\n",
        Number(rows, i, "Code"), Number(rows, i, "GroupCode"), Number(rows, i, "MemberCode"),
        Cell(rows, i, "Answer") == Json(1) ? 1 : 2, Words(rows, texts, "Context"), Words(rows, texts, "AnswerContext1"),
        Words(rows, texts, "AnswerContext2"), i + 1 < rows.size() ? "," : "");
  }
  return contents + "\n]";
}

bool quiz_TextManager::DataSave(const std::string& data, const std::filesystem::path& folder,
                                const std::string& filename) {
  if (data == "{}") {
    DebugX::Log("{0} has nothing in it", filename);
    return false;
  }
  if (!std::filesystem::is_directory(folder)) {
    DebugX::LogWarning("The directory was not found: {0}", folder.string());
    return false;
  }
  auto path = folder / (filename + ".json");
  std::ofstream file(path, std::ios::binary);
  file << data;
  file.close();
  if (!file) DebugX::LogWarning("The file could not be opened: {0}", path.string());
  return bool(file);
}

}  // namespace korrimo
