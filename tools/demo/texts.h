#pragma once
#include "data/records/text.h"

// The texts that screens name by their code. People write them, in resources/texts/FOLDER.txt, one a line:
//
//   # code | Korean | English | Spanish | ...           in the order of LocaleData; \n is a line break
//   1104 | 다이아몬드가 부족합니다. | You do not have enough diamonds.
//   popup | 51 | 0 | 1100 | 1104, 1105 | 1201           code, icon, title, messages and buttons of a popup
namespace demo {

struct Texts {
  std::vector<LocaleData> texts;
  std::vector<LocalePopupData> popups;
};

// All files of the folder. What can't be read, and a code that stands twice, is an error with file and line.
Texts readTexts(const std::filesystem::path& folder);

// A table as the game ships it: three heading rows, then one for each record.
struct ShippedColumn {
  enum Kind { Number, Text, Skipped } kind;
  std::string name{};
};
using ShippedRow = std::vector<std::string>;  // a cell for each column that isn't skipped
std::string shippedTable(std::span<const ShippedColumn>, std::span<const ShippedRow>);
std::string shippedTexts(std::span<const Shared<LocaleData>>);
std::string shippedLanguages(std::span<const Shared<LanguageData>>);

}  // namespace demo
