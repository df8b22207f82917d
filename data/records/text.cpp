/*
 * Ties the JSON names of the text records to their members, one list for each type. Each list is a
 * local static built on the first call of Fields(), so callers share one copy and the returned
 * reference stays valid. The key is absent from these lists: the base named in jsonFields declares
 * it.
 */
#include "data/records/text.h"

#include "data/marks.h"

const JsonFields& LocaleData::Fields() {
  static const JsonFields list = jsonFields<LocaleData, IAsset32>({
      {"koKR", &LocaleData::koKR},
      {"enUS", &LocaleData::enUS},
      {"esES", &LocaleData::esES},
      {"ptPT", &LocaleData::ptPT},
      {"idID", &LocaleData::idID},
      {"zhCN", &LocaleData::zhCN},
      {"zhTW", &LocaleData::zhTW},
      {"jpJP", &LocaleData::jpJP},
      {"thTH", &LocaleData::thTH}
  });
  return list;
}

const JsonFields& LanguageData::Fields() {
  static const JsonFields list = jsonFields<LanguageData, IAsset>({
      {"value", &LanguageData::value}
  });
  return list;
}

// The short names msgs and btns belong to the JSON, so the members can be renamed without touching
// the data.
const JsonFields& LocalePopupData::Fields() {
  static const JsonFields list = jsonFields<LocalePopupData, IAsset32>({
      {"icon",  &LocalePopupData::icon,     TextCode()},
      {"title", &LocalePopupData::title,    TextCode()},
      {"msgs",  &LocalePopupData::messages, TextCode()},
      {"btns",  &LocalePopupData::buttons,  TextCode()}
  });
  return list;
}

const JsonFields& InputCharRangeData::Fields() {
  static const JsonFields list = jsonFields<InputCharRangeData, IAsset>({
      {"min", &InputCharRangeData::min},
      {"max", &InputCharRangeData::max}
  });
  return list;
}

const JsonFields& WordFilterData::Fields() {
  static const JsonFields list = jsonFields<WordFilterData, IAsset>({
      {"keyword", &WordFilterData::keyword}
  });
  return list;
}
