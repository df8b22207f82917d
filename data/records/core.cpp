/*
 * Pairs the JSON keys of the settings, the league's prices and the extra files with the members
 * they fill; each list is built on the first call and then shared by reference.
 */
#include "data/records/core.h"

#include "data/marks.h"

const JsonFields& GameConfigData::Fields() {
  static const JsonFields list = jsonFields<GameConfigData, IAsset32>({
      {"stringValue",  &GameConfigData::stringValue },
      {"integerValue", &GameConfigData::integerValue},
      {"floatValue",   &GameConfigData::floatValue  },
      {"booleanValue", &GameConfigData::booleanValue}
  });
  return list;
}

const JsonFields& CommonData::Fields() {
  // A key with {} stands for a whole array of five. An integer slot can also be empty, which isn't
  // the same as 0.
  static const JsonFields list = jsonFields<CommonData, IAsset>({
      {"isEnable", &CommonData::enable  },
      {"sV0{}",    &CommonData::strValue},
      {"iV0{}",    &CommonData::value   }
  });
  return list;
}

const JsonFields& ExtraResourceData::Fields() {
  static const JsonFields list = jsonFields<ExtraResourceData, IAsset>({
      {"url", &ExtraResourceData::url, Url(Media::Binary)}
  });
  return list;
}
