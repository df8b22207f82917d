#pragma once
#include "engine/std.h"

// Scripts with one "keyword=value" a line. Nothing is trimmed; lines without "=" don't count.
namespace SimpleScriptParser {

struct Data {
  std::string keyword, value;
  bool operator==(const Data&) const = default;
};

bool TryParseLine(std::string_view line, Data& data);
std::vector<Data> Parse(const std::vector<std::string>& lines);
std::vector<Data> Parse(std::string_view script);

}  // namespace SimpleScriptParser
