#pragma once
#include "engine/std.h"

// Reads dotted version texts: "1.12.3". A part that is no number, or isn't there, is 0.
namespace VersionParser {

std::vector<int32_t> Parse(std::string_view version);
int32_t ParseAt(std::string_view version, int32_t position);
int32_t ParseMajor(std::string_view version);
int32_t ParseMinor(std::string_view version);

}  // namespace VersionParser
