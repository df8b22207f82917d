/*
 * Describes how the live theme records look in JSON and which members refer to something else. The
 * marks carry that: CodeOf and CodesOf name the record type that a code belongs to, TextCode marks
 * codes of texts, and Url gives the kind of media. Cards point to a theme, an artist, a sound and
 * a video; packages point to cards, sounds and videos. The type names are plain strings, so the
 * compiler won't notice when a record type is renamed.
 */
#include "data/records/theme.h"

#include "data/marks.h"

const JsonFields& LiveThemeData::Fields() {
  static const JsonFields list = jsonFields<LiveThemeData, IAsset>({
      {"localeName", &LiveThemeData::localeName, TextCode()},
      {"saleLocaleName", &LiveThemeData::saleLocaleName, TextCode()},
      {"orderIndex", &LiveThemeData::orderIndex},
      {"groupID", &LiveThemeData::groupID, CodeOf("GroupData")},
      {"liveThemeEffect", &LiveThemeData::liveThemeEffect, Url(Media::Video)},
      {"liveThemeAuraPreset", &LiveThemeData::liveThemeAuraPreset},
      {"liveThemeAuraColor", &LiveThemeData::liveThemeAuraColor},
      {"analyticsData", &LiveThemeData::analyticsData}
  });
  return list;
}

// The sound and the video are optional members, so a card without one differs from a card that
// refers to code 0.
const JsonFields& LiveThemeCardData::Fields() {
  static const JsonFields list = jsonFields<LiveThemeCardData, IAsset>({
      {"liveThemeID", &LiveThemeCardData::liveThemeID, CodeOf("LiveThemeData")},
      {"artistID", &LiveThemeCardData::artistID, CodeOf("ArtistData")},
      {"emptyImageSmall", &LiveThemeCardData::emptyImageSmall, Url(Media::Image)},
      {"emptyImageLarge", &LiveThemeCardData::emptyImageLarge, Url(Media::Image)},
      {"liveThemeImageSmall", &LiveThemeCardData::liveThemeImageSmall, Url(Media::Image)},
      {"liveThemeImageLarge", &LiveThemeCardData::liveThemeImageLarge, Url(Media::Image)},
      {"removeBGImageLarge", &LiveThemeCardData::removeBGImageLarge, Url(Media::Image)},
      {"artistBgImage", &LiveThemeCardData::artistBgImage, Url(Media::Image)},
      {"liveThemeSignLarge", &LiveThemeCardData::liveThemeSignLarge, Url(Media::Image)},
      {"liveThemeSignSmall", &LiveThemeCardData::liveThemeSignSmall, Url(Media::Image)},
      {"liveThemeSoundID", &LiveThemeCardData::liveThemeSoundID, CodeOf("LiveThemeSoundData")},
      {"liveThemeGifID", &LiveThemeCardData::liveThemeGifID, CodeOf("LiveThemeGifData")},
      {"analyticsData", &LiveThemeCardData::analyticsData}
  });
  return list;
}

const JsonFields& LiveThemeSoundData::Fields() {
  static const JsonFields list = jsonFields<LiveThemeSoundData, IAsset>({
      {"liveThemeSound", &LiveThemeSoundData::liveThemeSound, Url(Media::Sound)},
      {"analyticsData", &LiveThemeSoundData::analyticsData}
  });
  return list;
}

// gifSound is a plain flag without a mark, since it refers to no LiveThemeSoundData.
const JsonFields& LiveThemeGifData::Fields() {
  static const JsonFields list = jsonFields<LiveThemeGifData, IAsset>({
      {"liveThemeGif", &LiveThemeGifData::liveThemeGif, Url(Media::Video)},
      {"analyticsData", &LiveThemeGifData::analyticsData},
      {"gifSound", &LiveThemeGifData::gifSound}
  });
  return list;
}

// Each member is one string for several codes, hence CodesOf where a card has CodeOf. Mind that
// liveThemeID means cards here, while the member of that name in LiveThemeCardData means a
// LiveThemeData.
const JsonFields& LiveThemePackageData::Fields() {
  static const JsonFields list = jsonFields<LiveThemePackageData, IAsset>({
      {"liveThemeID",      &LiveThemePackageData::liveThemeID,      CodesOf("LiveThemeCardData") },
      {"liveThemeSoundID", &LiveThemePackageData::liveThemeSoundID, CodesOf("LiveThemeSoundData")},
      {"liveThemeGifID",   &LiveThemePackageData::liveThemeGifID,   CodesOf("LiveThemeGifData")  }
  });
  return list;
}

// No base is given, because this record has no code of its own.
const JsonFields& LiveThemeInfo::Fields() {
  static const JsonFields list = jsonFields<LiveThemeInfo>({
      {"themeCode", &LiveThemeInfo::themeCode}
  });
  return list;
}
