#pragma once
#include "foundation/record.h"

// Codes that a record holds as the text of a JSON array. None for an empty one, and for what is no such array.
template <class Code>
std::optional<std::vector<Code>> CodeList(std::string_view json) {
  try {
    if (auto codes = fromText<std::vector<Code>>(json); !codes.empty()) return codes;
  } catch (const JsonError&) {
  }
  return std::nullopt;
}
