/*
 * Maps the device's language name to one of the game's by exact match, so "zh" and "zh-TW" differ;
 * unlisted names give English, and so does Japanese while it is switched off.
 */
#include "app/texts/language.h"

#include "app/texts/locale.h"

Language LanguageConvert::ConvertLanguage(std::string_view systemLanguage) {
  static const std::map<std::string_view, Language> languages = {
      {"ko",    Language::koKR},
      {"es",    Language::esES},
      {"pt",    Language::ptPT},
      {"id",    Language::idID},
      {"zh",    Language::zhCN},
      {"zh-TW", Language::zhTW},
      {"ja",    Language::jpJP},
      {"th",    Language::thTH},
  };
  auto found = languages.find(systemLanguage);
  if (found == languages.end()) return Language::enUS;
  return found->second == Language::jpJP && !LocaleControl::IsOnJapanese() ? Language::enUS : found->second;
}
