#include "tools/demo/texts.h"

#include <charconv>
#include <fstream>

#include "tools/demo/files.h"

namespace demo {

namespace {

constexpr std::string LocaleData::* languages[] = {&LocaleData::koKR, &LocaleData::enUS, &LocaleData::esES,
                                                   &LocaleData::ptPT, &LocaleData::idID, &LocaleData::zhCN,
                                                   &LocaleData::zhTW, &LocaleData::jpJP, &LocaleData::thTH};

int32_t codeIn(std::string_view text) {
  int32_t code = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), code);
  if (error != std::errc() || end != text.data() + text.size())
    throw std::invalid_argument(fmt::format("\"{}\" is no code", text));
  return code;
}

std::vector<int32_t> codesIn(std::string_view list) {
  std::vector<int32_t> codes;
  if (!list.empty())
    for (auto code : split(list, ',')) codes.push_back(codeIn(code));
  return codes;
}

std::string withLineBreaks(std::string_view written) {
  std::string text;
  for (size_t i = 0; i < written.size(); i++) {
    bool isBreak = written.substr(i, 2) == "\\n";
    text += isBreak ? '\n' : written[i];
    i += isBreak;
  }
  return text;
}

LocaleData readText(std::span<const std::string_view> parts) {
  if (parts.size() < 3) throw std::invalid_argument("a text needs a code, Korean and English");
  if (parts.size() > std::size(languages) + 1) throw std::invalid_argument("more texts than languages");
  LocaleData text;
  text.code32 = codeIn(parts[0]);
  for (size_t i = 1; i < parts.size(); i++) text.*languages[i - 1] = withLineBreaks(parts[i]);
  return text;
}

LocalePopupData readPopup(std::span<const std::string_view> parts) {
  if (parts.size() != 6) throw std::invalid_argument("a popup needs code, icon, title, messages and buttons");
  LocalePopupData popup;
  popup.code32 = codeIn(parts[1]);
  popup.icon = codeIn(parts[2]);
  popup.title = codeIn(parts[3]);
  popup.messages = codesIn(parts[4]);
  popup.buttons = codesIn(parts[5]);
  return popup;
}

std::string cell(std::string_view json) {  // what lies between the quotes of a JSON text, as the game writes them again
  std::string inside;
  for (char c : json.substr(1, json.size() - 2)) inside += c == '"' ? "\"\"" : std::string(1, c);
  return '"' + inside + '"';
}

}  // namespace

Texts readTexts(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  if (std::filesystem::exists(folder))
    for (auto& entry : std::filesystem::directory_iterator(folder))
      if (entry.path().extension() == ".txt") files.push_back(entry.path());
  std::sort(files.begin(), files.end());

  Texts all;
  std::map<std::pair<bool, int32_t>, std::string> places;  // where a code stands; popups have codes of their own
  auto claim = [&](bool isPopup, int32_t code, const std::string& place) {
    auto [former, isNew] = places.try_emplace({isPopup, code}, place);
    if (!isNew) throw std::invalid_argument(fmt::format("{} stands already in {}", code, former->second));
  };
  for (auto& file : files) {
    std::ifstream in(file);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
      std::string place = fmt::format("{}:{}", file.filename().string(), ++number);
      auto content = trimmed(line);
      if (content.empty() || content[0] == '#') continue;
      auto parts = split(content, '|');
      try {
        if (parts[0] == "popup") {
          all.popups.push_back(readPopup(parts));
          claim(true, all.popups.back().code32, place);
        } else {
          all.texts.push_back(readText(parts));
          claim(false, all.texts.back().code32, place);
        }
      } catch (const std::invalid_argument& error) {
        throw std::invalid_argument(fmt::format("{}: {}", place, error.what()));
      }
    }
  }
  return all;
}

std::string shippedTable(std::span<const ShippedColumn> columns, std::span<const ShippedRow> rows) {
  std::string csv;
  auto line = [&](auto&& cellOf) {
    for (size_t i = 0; i < columns.size(); i++) csv += (i ? "," : "") + cellOf(i);
    csv += '\n';
  };
  line([&](size_t i) { return columns[i].kind == ShippedColumn::Skipped ? "note" : columns[i].name; });
  line([&](size_t i) { return std::string(columns[i].kind == ShippedColumn::Number ? "number" : "text"); });
  line([](size_t) { return std::string("-"); });
  for (auto& row : rows) {
    size_t next = 0;
    line([&](size_t i) -> std::string {
      if (columns[i].kind == ShippedColumn::Skipped) return "-";
      auto& value = row.at(next++);
      if (value.empty() || columns[i].kind == ShippedColumn::Number) return value;
      return cell(toText(value));
    });
  }
  return csv;
}

std::string shippedTexts(std::span<const Shared<LocaleData>> texts) {
  std::vector<ShippedColumn> columns = {
      {ShippedColumn::Skipped},
      {ShippedColumn::Number, "code"}
  };
  for (auto name : {"koKR", "enUS", "esES", "ptPT", "idID", "zhCN", "zhTW", "jpJP", "thTH"})
    columns.push_back({ShippedColumn::Text, name});
  std::vector<ShippedRow> rows;
  for (auto& text : texts) {
    auto& row = rows.emplace_back(ShippedRow{std::to_string(text->code32)});
    for (auto language : languages) row.push_back((*text).*language);
  }
  return shippedTable(columns, rows);
}

std::string shippedLanguages(std::span<const Shared<LanguageData>> languages) {
  std::vector<ShippedRow> rows;
  for (auto& language : languages) rows.push_back({std::to_string(language->code), language->value});
  const ShippedColumn columns[] = {
      {ShippedColumn::Number, "code" },
      {ShippedColumn::Text,   "value"}
  };
  return shippedTable(columns, rows);
}

}  // namespace demo
