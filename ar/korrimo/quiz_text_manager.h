#pragma once
#include "ar/korrimo/csv_reader.h"

// Makes the file of the balance game's questions from the table that people write. It has the texts once, in its first
// 43 rows, and for each member 43 preferences.
namespace korrimo::quiz_TextManager {

constexpr size_t NumberofQuiz = 43;

std::string CSVtoJSON(const std::vector<CSVReader::Row>&);  // throws std::invalid_argument, naming row and column
// Into that folder, as NAME.json. False, and a line in the log: nothing was written.
bool DataSave(const std::string& data, const std::filesystem::path& folder, const std::string& filename = "arquizdata");

}  // namespace korrimo::quiz_TextManager
