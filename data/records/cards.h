#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"

// --- Cards.

struct CardData : IAsset32, ITiming {
  CardDataType type{};
  std::optional<int16_t> prism;
  std::string cardImageSmall, cardImageLarge;
  int32_t theme = 0;
  std::string zoomUpCardImage, zoomUpCardVideo, zoomUpCardVideoPreview;
  std::optional<bool> zoomUpCardVideoSound;
  std::optional<int16_t> zoomUpCardVideoUnlock;  // CardGrade from which the video is shown
  std::optional<int32_t> zoomUpCardVideoDes;     // shown until then
  std::string cardImageLargeRemove;              // without the artist, who is placed by the next value
  std::string cardImageRemovePosition;           // {"position": {x, y, z}, "scale": {x, y, z}}
  int32_t group = 0;
  int32_t artist = 0;
  double percentage = 0;  // how often it appears; 0 isn't listed
  bool isSelect = false;  // can be chosen with a ticket
  int32_t material = 0;   // the group of material cards marks one
  std::optional<int64_t> openingTime;
  std::optional<int16_t> intensifyPercentage;  // of a material card
  static const JsonFields& Fields();
};

// Tickets for a card of one's choice.
struct SelectCardData : IAsset32, ITiming {
  std::string groupData;  // empty: all groups
  std::string cardData;   // "selectTicket", "groupTicket" or "artistTicket"
  int16_t grade = 0, level = 0;
  std::string productImage;
  static const JsonFields& Fields();
};

// `code` is the CardGrade.
struct CardGradeBonusData : IAsset {
  float gradeValue = 0;
  std::optional<float> minGradeValue, maxGradeValue;  // a deck's average; -1: open
  int32_t abilityValue = 0;
  int32_t cardBookValue = 0;
  static const JsonFields& Fields();
};

// `code` is the CardGrade.
struct CardSellData : IAsset {
  int32_t price = 0;  // rhythm points
  static const JsonFields& Fields();
};

// `code` is grade * 5 + level - 1.
struct CardBalanceData : IAsset {
  int16_t minEnergy = 0, maxEnergy = 0, minScore = 0, maxScore = 0, point = 0;
  static const JsonFields& Fields();
};

// Chance and price of using up a card to enhance another. Both cards have a code: C1 to C5, B1 to B5, A1 to A5, S1 to
// S5 and R1 to R100, counted from 0.
struct CardIntensifyData : IAsset {
  std::array<double, 120> chance{};  // percent
  std::array<int32_t, 120> price{};  // rhythm points
  static const JsonFields& Fields();
};

struct IntensifyEventData : IAsset, ITiming {
  double probabilityRate = 0, priceRate = 0;
  static const JsonFields& Fields();
};

// --- Groups and artists.

// Several groups under one name.
struct MajorGroupData : IAsset {
  int32_t localeName = 0;
  std::string emblemImage;
  std::string analyticsData;
  static const JsonFields& Fields();
};

struct GroupData : IAsset32, ITiming {
  std::optional<int16_t> majorGroupCode;
  int16_t memberCount = 0;
  int32_t localeName = 0, cardLocaleName = 0;
  std::string emblemImage;
  std::optional<int16_t> emblemIndex;
  std::string emblemBuiltInResId;
  std::optional<GROUP_TYPE> groupType;
  std::string analyticsData;
  int32_t profileGroupName = 0;
  std::string bestCardbookImage;
  int16_t index = 0;   // by name
  int16_t index2 = 0;  // by debut
  static const JsonFields& Fields();
};

struct ArtistData : IAsset32 {
  int32_t localeName = 0;
  int32_t group = 0;
  std::optional<PositionType> position;
  std::string nameImage, profileImage, emptyImageSmall, emptyImageLarge;
  int32_t birthday = 0;
  std::optional<int64_t> bonusBirthday;
  bool bonusBirthdayUse = false;
  int32_t debut = 0, debutAlbum = 0;
  bool isProfileImage = false;        // can be a player's profile
  std::optional<int16_t> artistType;  // 1 when absent
  std::string issueThemeCode;
  std::string analyticsData;
  std::string artistName;
  std::string nameImageZoom;
  int16_t index = 0;  // slot in the group, from 0
  static const JsonFields& Fields();
};

// What may be done with the cards of an artist.
struct ArtistTypeData : IAsset {
  bool equipType = false;
  ArtistViewType viewType{};
  bool cardUseType = false;  // to enhance others, and to exchange themes
  ArtistCardAppearType cardAppearType{};
  ArtistCardBookScoreType cardBookScoreType{};
  static const JsonFields& Fields();
};

// No table of these is loaded.
struct MemberData : IAsset {
  int32_t name = 0, greeting = 0, profile = 0;
  int32_t profileCode = 0;
  std::string largeImage, buttonImage, signImage, emptyLiveImage, uiReadyBT, uiStartBT, uiMusicSelectBT;
  float voiceScrpitPositionX = 0, voiceScrpitPositionY = 0;
  static const JsonFields& Fields();
};

// --- Themes: what the cards of one series look like.

struct ThemeData : IAsset32 {
  int32_t localeName = 0;
  std::string nameImageSmall, nameImageLarge;
  std::string analyticsData;
  int16_t themeTypeCode = 0;
  std::string cardbookMarkCode;
  bool rehearsalTheme = false;
  int16_t limitedType = 0;                 // 0: not limited
  std::optional<int16_t> themePercentage;  // from 1: can be exchanged
  std::string nameImageZoom;
  std::optional<int16_t> specialType;
  std::optional<int16_t> effectType;
  int16_t index = 0;
  static const JsonFields& Fields();
};

struct ThemeTypeData : IAsset {
  std::string gradeC, gradeB, gradeA, gradeS, gradeR;  // frames
  std::string backgroundAnimation, backgroundImage;
  std::optional<int16_t> animationCount;
  std::optional<double> animationTime;
  std::string emblemPosition, namePosition, themePosition;  // {"x": ..., "y": ...} on the large card
  static const JsonFields& Fields();
};

struct PrismData : IAsset {
  std::string prismLocale;
  bool serverDataUse = false;  // the images below in place of the built-in ones
  std::string prismImageSmall, prismImageLarge;
  static const JsonFields& Fields();
};

struct SpecialTypeData : IAsset {
  int16_t type = 0;
  std::string assetBundleIos, assetBundleAndroid;
  std::string bgColor;  // RRGGBBAA
  std::string specialGradeC, specialGradeB, specialGradeA, specialGradeS, specialGradeR;
  static const JsonFields& Fields();
};

// --- The card book.

struct CollectionAchievementData : IAsset {
  int16_t collectionPointType = 0;  // 0: for cards, 1: for themes
  int16_t orderIndex = 0, level = 0;
  int32_t pointValue = 0;
  int32_t missionLocale = 0;
  std::optional<int32_t> rewardItem, rewardQuantity, scoreQuantity;
  int16_t rewardIcon = 0;
  static const JsonFields& Fields();
};

struct CollectionPointData : IAsset {
  int16_t collectionPointType = 0;  // 1: points of a theme
  std::optional<int16_t> cardGrade;
  int32_t pointValue = 0;
  static const JsonFields& Fields();
};
