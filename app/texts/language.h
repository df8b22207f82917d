#pragma once
#include "net/enums.h"

namespace LanguageConvert {

// The game's language for the device's ("ko", "zh-TW", as App::language() gives it).
Language ConvertLanguage(std::string_view systemLanguage);

}  // namespace LanguageConvert
