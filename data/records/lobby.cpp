/*
 * Ties the JSON keys of lobby backgrounds and news banners to the members of their structs. Each
 * Fields() builds its list on the first call, keeps it in a function static and returns a
 * reference to that same list from then on. A new member therefore needs its own line in the list
 * as well as its declaration in the header.
 */
#include "data/records/lobby.h"

#include "data/marks.h"

const JsonFields& LobbyBgData::Fields() {
  static const JsonFields list = jsonFields<LobbyBgData, IAsset>({
      {"groupID", &LobbyBgData::groupID, CodeOf("GroupData")},
      {"bgImageSmall", &LobbyBgData::bgImageSmall, Url(Media::Image)},
      {"bgImageLarge", &LobbyBgData::bgImageLarge, Url(Media::Image)},
      {"productBgColor", &LobbyBgData::productBgColor},
      {"productFontColor", &LobbyBgData::productFontColor},
      {"bgName", &LobbyBgData::bgName, TextCode()},
      {"analyticsData", &LobbyBgData::analyticsData},
      {"itemName", &LobbyBgData::itemName, TextCode()}
  });
  return list;
}

const JsonFields& ExtraNewsData::Fields() {
  // IAsset is passed as a base but ITiming isn't, so the two times inherited from ITiming have to
  // be listed by name.
  static const JsonFields list = jsonFields<ExtraNewsData, IAsset>({
      {"targetLanguage", &ExtraNewsData::targetLanguage},
      {"image", &ExtraNewsData::image, Url(Media::Image)},
      {"uri", &ExtraNewsData::uri, AppUri()},
      {"timeStartAt", &ExtraNewsData::timeStartAt},
      {"timeEndAt", &ExtraNewsData::timeEndAt}
  });
  return list;
}

const JsonFields& News::Fields() {
  // News isn't an IAsset, so no base is passed and ObjectID is listed here. Its image and uri
  // carry no Url or AppUri mark, unlike those of ExtraNewsData.
  static const JsonFields list = jsonFields<News>({
      {"ObjectID",        &News::ObjectID       },
      {"targetLanguage",  &News::targetLanguage },
      {"image",           &News::image          },
      {"uri",             &News::uri            },
      {"index",           &News::index          },
      {"external",        &News::external       },
      {"textColor",       &News::textColor      },
      {"bannerLocate",    &News::bannerLocate   },
      {"bannerPosition",  &News::bannerPosition },
      {"startAtuse",      &News::startAtuse     },
      {"endAtuse",        &News::endAtuse       },
      {"newIconUse",      &News::newIconUse     },
      {"popularIconUse",  &News::popularIconUse },
      {"deadlineIconUse", &News::deadlineIconUse},
      {"timeStartAt",     &News::timeStartAt    },
      {"timeEndAt",       &News::timeEndAt      }
  });
  return list;
}
