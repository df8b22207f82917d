/*
 * Splits each line at its first "=", so "a=b=c" gives "a" and "b=c"; both Parse overloads rely on
 * TryParseLine and keep the order of the lines and repeated keywords.
 */
#include "foundation/script.h"

#include "foundation/string.h"

bool SimpleScriptParser::TryParseLine(std::string_view line, Data& data) {
  size_t sign = line.find('=');
  // Emptied before the test, so that a reused Data never shows the previous line's pair.
  data = {};
  if (sign == line.npos) return false;
  data = {std::string(line.substr(0, sign)), std::string(line.substr(sign + 1))};
  return true;
}

std::vector<SimpleScriptParser::Data> SimpleScriptParser::Parse(const std::vector<std::string>& lines) {
  std::vector<Data> list;
  Data data;
  for (auto& line : lines)
    if (TryParseLine(line, data)) list.push_back(data);
  return list;
}

std::vector<SimpleScriptParser::Data> SimpleScriptParser::Parse(std::string_view script) {
  auto lines = StringExtension::Split(script, "\n");
  return Parse(std::vector<std::string>(lines.begin(), lines.end()));
}
