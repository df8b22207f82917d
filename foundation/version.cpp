/*
 * Splits a version text at its dots and reads each part as a number; the look-ups by position
 * parse the whole text anew and pick one.
 */
#include "foundation/version.h"

#include "foundation/string.h"

std::vector<int32_t> VersionParser::Parse(std::string_view version) {
  std::vector<int32_t> numbers;
  if (version.empty()) return numbers;
  for (auto part : StringExtension::Split(version, ".")) {
    int64_t number = StringExtension::ToLong(part);
    // A number beyond 32 bits becomes 0 instead of being cut: 4294967297 would otherwise pass for
    // 1.
    numbers.push_back(number == int32_t(number) ? int32_t(number) : 0);
  }
  return numbers;
}

int32_t VersionParser::ParseAt(std::string_view version, int32_t position) {
  auto numbers = Parse(version);
  return position >= 0 && size_t(position) < numbers.size() ? numbers[size_t(position)] : 0;
}

int32_t VersionParser::ParseMajor(std::string_view version) { return ParseAt(version, 0); }
int32_t VersionParser::ParseMinor(std::string_view version) { return ParseAt(version, 1); }
