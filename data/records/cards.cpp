/*
 * Binds the JSON of cards, and of the artists, groups and themes they belong to, to their structs.
 * CodeOf marks show the links: a card leads to its prism, theme, group and artist, an artist to a
 * group, a group to a major group, and a theme to its theme type and special type. Several JSON
 * names differ from the member they fill, so the strings, not the members, are what the data
 * depends on. CardIntensifyData builds its list in a loop; the others write theirs out.
 */
#include "data/records/cards.h"

#include "data/marks.h"

// Here the sale period fills timeStartAt and timeEndAt, while selectStartAt goes to openingTime, a
// separate moment. "groupID" and "artistID" fill group and artist. zoomUpCardVideoPreview is
// marked as an image, not a video, since it's the still shown for one.
const JsonFields& CardData::Fields() {
  static const JsonFields list = jsonFields<CardData, IAsset32>({
      {"type", &CardData::type},
      {"prism", &CardData::prism, CodeOf("PrismData")},
      {"cardImageSmall", &CardData::cardImageSmall, Url(Media::Image)},
      {"cardImageLarge", &CardData::cardImageLarge, Url(Media::Image)},
      {"theme", &CardData::theme, CodeOf("ThemeData")},
      {"zoomUpCardImage", &CardData::zoomUpCardImage, Url(Media::Image)},
      {"zoomUpCardVideo", &CardData::zoomUpCardVideo, Url(Media::Video)},
      {"zoomUpCardVideoPreview", &CardData::zoomUpCardVideoPreview, Url(Media::Image)},
      {"zoomUpCardVideoSound", &CardData::zoomUpCardVideoSound},
      {"zoomUpCardVideoUnlock", &CardData::zoomUpCardVideoUnlock},
      {"zoomUpCardVideoDes", &CardData::zoomUpCardVideoDes, TextCode()},
      {"cardImageLargeRemove", &CardData::cardImageLargeRemove, Url(Media::Image)},
      {"cardImageRemovePosition", &CardData::cardImageRemovePosition},
      {"groupID", &CardData::group, CodeOf("GroupData")},
      {"artistID", &CardData::artist, CodeOf("ArtistData")},
      {"percentage", &CardData::percentage},
      {"isSelect", &CardData::isSelect},
      {"material", &CardData::material},
      {"sellStartAt", &CardData::timeStartAt},
      {"sellEndAt", &CardData::timeEndAt},
      {"selectStartAt", &CardData::openingTime},
      {"intensifyPercentage", &CardData::intensifyPercentage}
  });
  return list;
}

// groupData may name several groups, hence CodesOf. The period is called startAt and endAt here
// but sellStartAt and sellEndAt in CardData, though both fill timeStartAt and timeEndAt; this is
// why such fields are listed record by record.
const JsonFields& SelectCardData::Fields() {
  static const JsonFields list = jsonFields<SelectCardData, IAsset32>({
      {"groupData", &SelectCardData::groupData, CodesOf("GroupData")},
      {"cardData", &SelectCardData::cardData},
      {"grade", &SelectCardData::grade},
      {"level", &SelectCardData::level},
      {"productImage", &SelectCardData::productImage, Url(Media::Image)},
      {"startAt", &SelectCardData::timeStartAt},
      {"endAt", &SelectCardData::timeEndAt}
  });
  return list;
}

// Plain values without marks: none of them is tied to another table, a text or a file.
const JsonFields& CardGradeBonusData::Fields() {
  static const JsonFields list = jsonFields<CardGradeBonusData, IAsset>({
      {"gradeValue",    &CardGradeBonusData::gradeValue   },
      {"minGradeValue", &CardGradeBonusData::minGradeValue},
      {"maxGradeValue", &CardGradeBonusData::maxGradeValue},
      {"abilityValue",  &CardGradeBonusData::abilityValue },
      {"cardBookValue", &CardGradeBonusData::cardBookValue}
  });
  return list;
}

// With only a price of its own, a record means nothing without its code, which comes through
// IAsset.
const JsonFields& CardSellData::Fields() {
  static const JsonFields list = jsonFields<CardSellData, IAsset>({
      {"price", &CardSellData::price}
  });
  return list;
}

// Energy and score are given as ranges with separate lower and upper fields, while point is a
// single value.
const JsonFields& CardBalanceData::Fields() {
  static const JsonFields list = jsonFields<CardBalanceData, IAsset>({
      {"minEnergy", &CardBalanceData::minEnergy},
      {"maxEnergy", &CardBalanceData::maxEnergy},
      {"minScore",  &CardBalanceData::minScore },
      {"maxScore",  &CardBalanceData::maxScore },
      {"point",     &CardBalanceData::point    }
  });
  return list;
}

// The JSON has two fields for each level of each grade, such as C1 and C1Price, which go to chance
// and price at the same index. With 4 grades of 5 levels and one of 100, that makes 120 indexes
// and 240 entries, so both arrays need at least 120 elements. The lambda lets the list be computed
// and still be made only once.
const JsonFields& CardIntensifyData::Fields() {
  static const JsonFields list = [] {
    // The order sets the indexes: C has 0 to 4, B 5 to 9, A 10 to 14, S 15 to 19 and R 20 to 119.
    // Moving a grade or changing its number of levels shifts those after it, for all code that
    // indexes chance or price.
    constexpr std::pair<char, int> grades[] = {
        {'C', 5  },
        {'B', 5  },
        {'A', 5  },
        {'S', 5  },
        {'R', 100}
    };
    std::vector<JsonEntry<CardIntensifyData>> entries;
    // Counts on across the grades and isn't reset, whereas level starts again at 1. B3 thus gets 5
    // + 2 = 7, and R1 gets 20. It's an index into the arrays, not the code of the record.
    int code = 0;
    for (auto [grade, levels] : grades)
      for (int level = 1; level <= levels; level++, code++) {
        // The grade is a char, so it's formatted as its letter: "C1", not a number.
        entries.emplace_back(fmt::format("{}{}", grade, level), &CardIntensifyData::chance, code);
        entries.emplace_back(fmt::format("{}{}Price", grade, level), &CardIntensifyData::price, code);
      }
    return jsonFields<CardIntensifyData, IAsset>(entries);
  }();
  return list;
}

// The period is named startAt and endAt, as in SelectCardData. RecordTables has no line for this
// type, so it isn't opened along with the master tables.
const JsonFields& IntensifyEventData::Fields() {
  static const JsonFields list = jsonFields<IntensifyEventData, IAsset>({
      {"probabilityRate", &IntensifyEventData::probabilityRate},
      {"priceRate",       &IntensifyEventData::priceRate      },
      {"startAt",         &IntensifyEventData::timeStartAt    },
      {"endAt",           &IntensifyEventData::timeEndAt      }
  });
  return list;
}

// "integrateLocale" fills localeName; GroupData uses the same word in "integrateCode" for its link
// to this table.
const JsonFields& MajorGroupData::Fields() {
  static const JsonFields list = jsonFields<MajorGroupData, IAsset>({
      {"integrateLocale", &MajorGroupData::localeName, TextCode()},
      {"emblemImage", &MajorGroupData::emblemImage, Url(Media::Image)},
      {"analyticsData", &MajorGroupData::analyticsData}
  });
  return list;
}

// Many names differ from the members: equipableSlot fills memberCount, integrateCode
// majorGroupCode, orderIndex index and secondOrderIndex index2. displayStartAt and displayEndAt
// fill the common timeStartAt and timeEndAt, so for a group these mean when it's shown, not when
// it's sold.
const JsonFields& GroupData::Fields() {
  static const JsonFields list = jsonFields<GroupData, IAsset32>({
      {"integrateCode", &GroupData::majorGroupCode, CodeOf("MajorGroupData")},
      {"equipableSlot", &GroupData::memberCount},
      {"localeName", &GroupData::localeName, TextCode()},
      {"cardLocaleName", &GroupData::cardLocaleName, TextCode()},
      {"emblemImage", &GroupData::emblemImage, Url(Media::Image)},
      {"emblemIndex", &GroupData::emblemIndex},
      {"emblemBuiltInResId", &GroupData::emblemBuiltInResId},
      {"groupType", &GroupData::groupType},
      {"analyticsData", &GroupData::analyticsData},
      {"profileGroupName", &GroupData::profileGroupName, TextCode()},
      {"bestCardbookImage", &GroupData::bestCardbookImage, Url(Media::Image)},
      {"displayStartAt", &GroupData::timeStartAt},
      {"displayEndAt", &GroupData::timeEndAt},
      {"orderIndex", &GroupData::index},
      {"secondOrderIndex", &GroupData::index2}
  });
  return list;
}

// birthday, debut and debutAlbum are codes of texts, so they can't be used as dates; bonusBirthday
// is a field apart and has no such mark. "mapping" fills artistName, and "orderIndex" fills index.
// issueThemeCode may name several themes.
const JsonFields& ArtistData::Fields() {
  static const JsonFields list = jsonFields<ArtistData, IAsset32>({
      {"localeName", &ArtistData::localeName, TextCode()},
      {"group", &ArtistData::group, CodeOf("GroupData")},
      {"position", &ArtistData::position},
      {"nameImage", &ArtistData::nameImage, Url(Media::Image)},
      {"profileImage", &ArtistData::profileImage, Url(Media::Image)},
      {"emptyImageSmall", &ArtistData::emptyImageSmall, Url(Media::Image)},
      {"emptyImageLarge", &ArtistData::emptyImageLarge, Url(Media::Image)},
      {"birthday", &ArtistData::birthday, TextCode()},
      {"bonusBirthday", &ArtistData::bonusBirthday},
      {"bonusBirthdayUse", &ArtistData::bonusBirthdayUse},
      {"debut", &ArtistData::debut, TextCode()},
      {"debutAlbum", &ArtistData::debutAlbum, TextCode()},
      {"isProfileImage", &ArtistData::isProfileImage},
      {"artistType", &ArtistData::artistType, CodeOf("ArtistTypeData")},
      {"issueThemeCode", &ArtistData::issueThemeCode, CodesOf("ThemeData")},
      {"analyticsData", &ArtistData::analyticsData},
      {"mapping", &ArtistData::artistName},
      {"nameImageZoom", &ArtistData::nameImageZoom, Url(Media::Image)},
      {"orderIndex", &ArtistData::index}
  });
  return list;
}

// ArtistData::artistType leads here, so artists with the same code share these five settings, and
// a change to one record reaches them all.
const JsonFields& ArtistTypeData::Fields() {
  static const JsonFields list = jsonFields<ArtistTypeData, IAsset>({
      {"equipType",         &ArtistTypeData::equipType        },
      {"viewType",          &ArtistTypeData::viewType         },
      {"cardUseType",       &ArtistTypeData::cardUseType      },
      {"cardAppearType",    &ArtistTypeData::cardAppearType   },
      {"cardBookScoreType", &ArtistTypeData::cardBookScoreType}
  });
  return list;
}

// profile is the code of a text, while profileCode leads to a ProfileData record. The spelling
// "voiceScrpit" is part of the JSON names and must be kept there.
const JsonFields& MemberData::Fields() {
  static const JsonFields list = jsonFields<MemberData, IAsset>({
      {"name", &MemberData::name, TextCode()},
      {"greeting", &MemberData::greeting, TextCode()},
      {"profile", &MemberData::profile, TextCode()},
      {"profileCode", &MemberData::profileCode, CodeOf("ProfileData")},
      {"largeImage", &MemberData::largeImage, Url(Media::Image)},
      {"buttonImage", &MemberData::buttonImage, Url(Media::Image)},
      {"signImage", &MemberData::signImage, Url(Media::Image)},
      {"emptyLiveImage", &MemberData::emptyLiveImage, Url(Media::Image)},
      {"uiReadyBT", &MemberData::uiReadyBT, Url(Media::Image)},
      {"uiStartBT", &MemberData::uiStartBT, Url(Media::Image)},
      {"uiMusicSelectBT", &MemberData::uiMusicSelectBT, Url(Media::Image)},
      {"voiceScrpitPositionX", &MemberData::voiceScrpitPositionX},
      {"voiceScrpitPositionY", &MemberData::voiceScrpitPositionY}
  });
  return list;
}

// cardbookMarkCode may hold several codes of ExtraResourceData, while themeTypeCode and
// specialType lead to one record each. limitedType and effectType are unmarked, as they don't lead
// to a table in spite of the similar names.
const JsonFields& ThemeData::Fields() {
  static const JsonFields list = jsonFields<ThemeData, IAsset32>({
      {"localeName", &ThemeData::localeName, TextCode()},
      {"nameImageSmall", &ThemeData::nameImageSmall, Url(Media::Image)},
      {"nameImageLarge", &ThemeData::nameImageLarge, Url(Media::Image)},
      {"analyticsData", &ThemeData::analyticsData},
      {"themeTypeCode", &ThemeData::themeTypeCode, CodeOf("ThemeTypeData")},
      {"cardbookMarkCode", &ThemeData::cardbookMarkCode, CodesOf("ExtraResourceData")},
      {"rehearsalTheme", &ThemeData::rehearsalTheme},
      {"limitedType", &ThemeData::limitedType},
      {"themePercentage", &ThemeData::themePercentage},
      {"nameImageZoom", &ThemeData::nameImageZoom, Url(Media::Image)},
      {"specialType", &ThemeData::specialType, CodeOf("SpecialTypeData")},
      {"effectType", &ThemeData::effectType},
      {"orderIndex", &ThemeData::index}
  });
  return list;
}

// The five grade pictures are marked ImageBySize, and the moving background ImageFrames, unlike
// the still backgroundImage. A wrong Media here would still compile, so the kind must be checked
// against the data.
const JsonFields& ThemeTypeData::Fields() {
  static const JsonFields list = jsonFields<ThemeTypeData, IAsset>({
      {"gradeC", &ThemeTypeData::gradeC, Url(Media::ImageBySize)},
      {"gradeB", &ThemeTypeData::gradeB, Url(Media::ImageBySize)},
      {"gradeA", &ThemeTypeData::gradeA, Url(Media::ImageBySize)},
      {"gradeS", &ThemeTypeData::gradeS, Url(Media::ImageBySize)},
      {"gradeR", &ThemeTypeData::gradeR, Url(Media::ImageBySize)},
      {"backgroundAnimation", &ThemeTypeData::backgroundAnimation, Url(Media::ImageFrames)},
      {"backgroundImage", &ThemeTypeData::backgroundImage, Url(Media::Image)},
      {"animationCount", &ThemeTypeData::animationCount},
      {"animationTime", &ThemeTypeData::animationTime},
      {"emblemPosition", &ThemeTypeData::emblemPosition},
      {"namePosition", &ThemeTypeData::namePosition},
      {"themePosition", &ThemeTypeData::themePosition}
  });
  return list;
}

// The small and large pictures are two fields with an address each, unlike the ImageBySize
// pictures of ThemeTypeData.
const JsonFields& PrismData::Fields() {
  static const JsonFields list = jsonFields<PrismData, IAsset>({
      {"prismLocale", &PrismData::prismLocale},
      {"serverDataUse", &PrismData::serverDataUse},
      {"prismImageSmall", &PrismData::prismImageSmall, Url(Media::Image)},
      {"prismImageLarge", &PrismData::prismImageLarge, Url(Media::Image)}
  });
  return list;
}

// The bundles for both platforms are read wherever the program runs, so the choice is left to the
// code that uses the record. The grade pictures are plain images here, while those in
// ThemeTypeData are ImageBySize.
const JsonFields& SpecialTypeData::Fields() {
  static const JsonFields list = jsonFields<SpecialTypeData, IAsset>({
      {"type", &SpecialTypeData::type},
      {"assetBundleIos", &SpecialTypeData::assetBundleIos, Url(Media::Binary)},
      {"assetBundleAndroid", &SpecialTypeData::assetBundleAndroid, Url(Media::Binary)},
      {"bgColor", &SpecialTypeData::bgColor},
      {"specialGradeC", &SpecialTypeData::specialGradeC, Url(Media::Image)},
      {"specialGradeB", &SpecialTypeData::specialGradeB, Url(Media::Image)},
      {"specialGradeA", &SpecialTypeData::specialGradeA, Url(Media::Image)},
      {"specialGradeS", &SpecialTypeData::specialGradeS, Url(Media::Image)},
      {"specialGradeR", &SpecialTypeData::specialGradeR, Url(Media::Image)}
  });
  return list;
}

// orderIndex keeps its name here, whereas in ArtistData, GroupData and ThemeData the same JSON
// name fills index. rewardItem and rewardIcon are separate values, and only the icon is marked as
// an icon code.
const JsonFields& CollectionAchievementData::Fields() {
  static const JsonFields list = jsonFields<CollectionAchievementData, IAsset>({
      {"collectionPointType", &CollectionAchievementData::collectionPointType},
      {"orderIndex", &CollectionAchievementData::orderIndex},
      {"level", &CollectionAchievementData::level},
      {"pointValue", &CollectionAchievementData::pointValue},
      {"missionLocale", &CollectionAchievementData::missionLocale, TextCode()},
      {"rewardItem", &CollectionAchievementData::rewardItem},
      {"rewardQuantity", &CollectionAchievementData::rewardQuantity},
      {"scoreQuantity", &CollectionAchievementData::scoreQuantity},
      {"rewardIcon", &CollectionAchievementData::rewardIcon, IconCode()}
  });
  return list;
}

// collectionPointType also occurs in CollectionAchievementData. It isn't the code of either table,
// so neither side has a CodeOf mark for it.
const JsonFields& CollectionPointData::Fields() {
  static const JsonFields list = jsonFields<CollectionPointData, IAsset>({
      {"collectionPointType", &CollectionPointData::collectionPointType},
      {"cardGrade",           &CollectionPointData::cardGrade          },
      {"pointValue",          &CollectionPointData::pointValue         }
  });
  return list;
}
