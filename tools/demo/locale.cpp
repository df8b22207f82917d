#include "net/enums.h"
#include "tools/demo/world.h"

namespace demo {

void addTexts(World& world, const Texts& texts) {
  for (auto& text : texts.texts) world.add<LocaleData>(text.code32) = text;
  for (auto& popup : texts.popups) world.add<LocalePopupData>(popup.code32) = popup;

  // For tests of speed, all of them again and again.
  int32_t copy = firstOwnText + 100'000'000;
  for (int i = 1; i < world.options.scale; i++)
    for (auto& text : texts.texts) {
      auto& row = world.add<LocaleData>(copy);
      row = text;
      row.code32 = copy++;
    }

  constexpr std::pair<Language, const char*> languages[] = {
      {Language::koKR, "한국어" },
      {Language::enUS, "English"},
  };
  for (auto& [language, name] : languages) world.add<LanguageData>(int64_t(language)).value = name;

  constexpr std::pair<const char*, const char*> letters[] = {
      {"0020", "007E"}, // Latin letters, digits and signs, and the space between words
      {"3131", "318E"}, // Korean letters and syllables
      {"AC00", "D7A3"},
  };
  for (auto& [first, last] : letters) {
    auto& range = world.add<InputCharRangeData>();
    range.min = first;
    range.max = last;
  }
  for (auto word : {"admin", "operator", "운영자", "badword"}) world.add<WordFilterData>().keyword = word;
}

}  // namespace demo
