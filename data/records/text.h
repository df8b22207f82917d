#pragma once
#include "data/storage.h"

struct LocaleData : IAsset32 {
  std::string koKR, enUS, esES, ptPT, idID, zhCN, zhTW, jpJP, thTH;
  static const JsonFields& Fields();
};

struct LanguageData : IAsset {
  std::string value;
  static const JsonFields& Fields();
};

// The texts of a popup.
struct LocalePopupData : IAsset32 {
  int32_t icon = 0, title = 0;
  std::vector<int32_t> messages;
  std::vector<int32_t> buttons;
  static const JsonFields& Fields();
};

// Characters that may be typed.
struct InputCharRangeData : IAsset {
  std::string min, max;  // hexadecimal UTF-16 units, both inside
  static const JsonFields& Fields();
};

struct WordFilterData : IAsset {
  std::string keyword;  // forbidden
  static const JsonFields& Fields();
};
