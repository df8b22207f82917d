#include "lobby/info/rules/card_color.h"

#include <charconv>

Color32 ToCardColor(std::string_view code) {
  uint32_t rgb = 0;
  auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), rgb, 16);
  if (code.size() != 6 || error != std::errc() || end != code.data() + code.size()) return {0, 0, 0, 255};
  return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255};
}

std::string ToColorCode(Color32 color) { return fmt::format("{:02x}{:02x}{:02x}", color.r, color.g, color.b); }
