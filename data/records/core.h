#pragma once
#include "data/storage.h"

// One setting by its number; a row may fill several kinds of value.
struct GameConfigData : IAsset32 {
  std::string stringValue;
  std::optional<int32_t> integerValue;
  std::optional<float> floatValue;
  std::optional<bool> booleanValue;
  static const JsonFields& Fields();
};

// Prices and bonuses of the Vimbrel league.
struct CommonData : IAsset {
  bool enable = false;
  std::array<std::string, 5> strValue;
  std::array<std::optional<int32_t>, 5> value;
  static const JsonFields& Fields();
};

// Files that screens ask for by number: icons, videos, pages.
struct ExtraResourceData : IAsset {
  std::string url;
  static const JsonFields& Fields();
};
