/*
 * Ties the JSON names of account records to their members, one list for each type. A list is built
 * at the first call of its Fields and then shared by reference for the rest of the run. Marks add
 * what a value points to. They name tables by text, so the compiler doesn't notice a misspelt
 * table.
 */
#include "data/records/account.h"

#include "data/marks.h"

// The two event fields lead to different tables: eventType to CardPackYearData, eventCode to
// LocalePopupData. Fields without a mark, such as profileType, count as plain values.
const JsonFields& ProfileData::Fields() {
  static const JsonFields list = jsonFields<ProfileData, IAsset32>({
      {"groupCode", &ProfileData::groupCode, CodeOf("GroupData")},
      {"artistCode", &ProfileData::artistCode, CodeOf("ArtistData")},
      {"name", &ProfileData::name, TextCode()},
      {"profileImage", &ProfileData::profileImage, Url(Media::Image)},
      {"eventType", &ProfileData::eventType, CodeOf("CardPackYearData")},
      {"profileType", &ProfileData::profileType},
      {"saleItem", &ProfileData::saleItem},
      {"paymentType", &ProfileData::paymentType},
      {"price", &ProfileData::price},
      {"eventCode", &ProfileData::eventCode, CodeOf("LocalePopupData")},
      {"analyticsData", &ProfileData::analyticsData},
      {"timeStartAt", &ProfileData::timeStartAt},
      {"timeEndAt", &ProfileData::timeEndAt},
      {"index", &ProfileData::index}
  });
  return list;
}

// imageCode is marked as a row of ExtraResourceData, while effectCode has no mark, so nothing here
// says where it leads.
const JsonFields& SpecialUserData::Fields() {
  static const JsonFields list = jsonFields<SpecialUserData, IAsset>({
      {"nicknameColor", &SpecialUserData::nicknameColor},
      {"imageCode", &SpecialUserData::imageCode, IconCode()},
      {"effectCode", &SpecialUserData::effectCode}
  });
  return list;
}

// HashtagCode holds several codes as a JSON array inside a text, hence CodesOf instead of CodeOf.
// HashtagCount is a field of its own, and nothing here compares it with that array.
const JsonFields& ShareHashtagData::Fields() {
  static const JsonFields list = jsonFields<ShareHashtagData, IAsset>({
      {"HashtagCount", &ShareHashtagData::HashtagCount},
      {"HashtagCode", &ShareHashtagData::HashtagCode, CodesOf("LocaleData")},
      {"MarketLocale", &ShareHashtagData::MarketLocale, TextCode()},
      {"MarketLink", &ShareHashtagData::MarketLink},
      {"timeStartAt", &ShareHashtagData::timeStartAt},
      {"timeEndAt", &ShareHashtagData::timeEndAt}
  });
  return list;
}

// From here on the lists name no base type and carry no marks, so profileCode isn't declared as a
// reference.
const JsonFields& ProfileContext::Fields() {
  static const JsonFields list = jsonFields<ProfileContext>({
      {"objectID",    &ProfileContext::objectID   },
      {"owner",       &ProfileContext::owner      },
      {"profileCode", &ProfileContext::profileCode},
      {"createdAt",   &ProfileContext::createdAt  }
  });
  return list;
}

// A member that isn't listed stays unknown to whatever works from the list, so a new one needs its
// own row.
const JsonFields& MyLobbyBgContext::Fields() {
  static const JsonFields list = jsonFields<MyLobbyBgContext>({
      {"bgCode", &MyLobbyBgContext::bgCode}
  });
  return list;
}

const JsonFields& LiveThemeCardContext::Fields() {
  static const JsonFields list = jsonFields<LiveThemeCardContext>({
      {"code",     &LiveThemeCardContext::code    },
      {"objectID", &LiveThemeCardContext::objectID}
  });
  return list;
}

// Looks like the list of VideoContext but can't be shared with it: a pointer to member belongs to
// its own type.
const JsonFields& SoundContext::Fields() {
  static const JsonFields list = jsonFields<SoundContext>({
      {"code", &SoundContext::code}
  });
  return list;
}

const JsonFields& VideoContext::Fields() {
  static const JsonFields list = jsonFields<VideoContext>({
      {"code", &VideoContext::code}
  });
  return list;
}

// The pointers bring the members' types along, so themeList stands beside the others without
// naming its type.
const JsonFields& PointRewardSelectContext::Fields() {
  static const JsonFields list = jsonFields<PointRewardSelectContext>({
      {"grade",     &PointRewardSelectContext::grade    },
      {"themeList", &PointRewardSelectContext::themeList},
      {"isLimited", &PointRewardSelectContext::isLimited}
  });
  return list;
}
