#pragma once
#include "engine/std.h"

// What the device's store calls a product. Tables have blanks around it; empty: the product isn't sold there.
inline std::string ToSku(std::string text) {
  constexpr auto blanks = " \t\r\n";
  text.erase(0, std::min(text.find_first_not_of(blanks), text.size()));
  text.erase(text.find_last_not_of(blanks) + 1);
  return text;
}
