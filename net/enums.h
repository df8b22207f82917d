#pragma once
#include <cstdint>

// Kinds of things that travel to and from the server as numbers.

enum class Language : int16_t {
  koKR = 0,
  enUS = 1,
  esES = 2,
  ptPT = 3,
  idID = 6,
  zhCN = 7,
  zhTW = 8,
  jpJP = 9,
  thTH = 10,
};

enum class Channel : int32_t { ENGINE, IOS, ANDROID, COMMON };  // of device and store

enum class AuthProvider : int32_t { GUEST, MEMBERSHIP };
enum class SNSPlatformType : int32_t { NONE = -1, GOOGLE, FACEBOOK, APPLE, QUARV_ACCOUNT };

enum class SPECIAL_USER_TYPE : int16_t { NORMAL, SPECIAL_USER1, SPECIAL_USER2 };
enum class AttendanceType : int32_t { NONE, NEWBIE, COMEBACK, PLAYTIME };
enum class TutorialStep : int32_t { NONE = -1, AUTOSYNC_PLAY, PROFILE_SETTING };

enum class PlayerInfoCategory : int32_t {  // what changeMyInfo changes
  InfoPopupTopColor,
  InfoPopupBottomColor,
  LeaderCard,
  LeaderTheme,
  LeaderBackground,
  StatusMsg,
};
enum class StatisticsInfoType : int16_t {
  WeeklyBestScoreMusic,
  WeeklyMostPlayMusic,
  WeeklyVimbrel,
  MonthlyAllSuperPerpectMusicCount,
  MonthlyPlayCount,
  MonthlyMyRecordCount,
  MonthlyAttendanceCount,
  BestCardbook,
};

enum class CardGrade : int32_t { EMPTY = -1, C, B, A, S, R, NON };
enum class CardIntensifyResult : int32_t { SUCCESS, FAILED, ABORT };

enum class MessageType : int32_t { CARD, NOTICE, EVENT, GIFT };
enum class MessageStatus : int32_t { UNCONFIRMED, OPENED, DELETED, EXPIRED };

enum class ADType : int16_t {  // where an advertisement is shown
  None,
  Lobby,
  Message,
  Reward,
  Schedule,
  Offerwall,
  NormalCardPack,
  PremiumCardPack,
  GamePlay,
  CardRefresh,
};
enum class CollectEventBoxOpenType : int16_t {
  GeneralBox = 5,
  PremiumBoxFree,
  PremiumBoxUseItem,
  PremiumBoxDiamond,
};

enum class PaymentCategory : int32_t {  // given, or paid with. A new one: see wallet/rewards/provide_control.cpp
  NONE = -1,
  CARD_PACK_NORMAL = 0,
  CARD_PACK_PREMIUM = 1,
  CARD_PACK_SPECIAL = 2,
  CARD_INVENTORY_EXPAND = 3,
  DIAMOND = 4,
  RHYTHM_POINT = 5,
  HEADPHONE = 6,
  NICKNAME_CHANGER = 7,
  CARD_PACK_EVENT = 8,
  FREE_DIAMOND = 9,
  FREE_RHYTHM_POINT = 10,
  FREE_HEADPHONE = 11,
  QUARVCOIN = 12,
  FREE_QUARVCOIN = 13,
  THEME_CHANGER = 14,
  CARD_PACK_MATERIAL = 15,
  SELECT_CARD = 16,
  SELECT_CARD_SELECTED = 17,
  CARD_PACK_YEAR_2015 = 18,
  CARD_PACK_YEAR_2016 = 19,
  CARD_PACK_YEAR_2017 = 20,
  CARD_PACK_YEAR_2018 = 21,
  JUMPUP_TICKET = 25,
  MEMBERSHIP = 26,
  PROFILE = 27,
  RANDOM_BOX = 28,
  CARD_PACK_PREMIUM_5 = 29,
  CARD_PACK_PREMIUM_10 = 30,
  CARD_PACK_PREMIUM_30 = 31,
  SELECT_ARTIST = 32,
  SELECT_GROUP = 33,
  CARD_PACK_YEAR_2019 = 39,  // those up to 2030 follow
  CARD_PACK_YEAR_2030 = 50,
  SELECT_ARTIST_CARD_SELECTED = 54,
  SELECT_GROUP_CARD_SELECTED = 55,
  MYLOBBY_BG = 56,
  LIVE_THEME_CARD = 57,
  VIDEO = 58,
  SOUND = 59,
  TIER_POINT = 60,
  LIMITED_CARD_SELECT = 62,
  LIMITED_CARD_SELECT_USE = 63,
  CARD_PACK_PRISM = 64,
  CARD_PACK_PRISM_5 = 65,
  CARD_PACK_PRISM_10 = 66,
  CARD_PACK_PRISM_30 = 67,
  CARD_PACK_PRIZM_SPECIAL = 68,
  CARD_PACK_PREMIUM_NEW1 = 69,
  CARD_PACK_PREMIUM_NEW1_5 = 70,
  CARD_PACK_PREMIUM_NEW1_10 = 71,
  CARD_PACK_PREMIUM_NEW1_30 = 72,
  CARD_PACK_PREMIUM_NEW2 = 73,
  CARD_PACK_PREMIUM_NEW2_5 = 74,
  CARD_PACK_PREMIUM_NEW2_10 = 75,
  CARD_PACK_PREMIUM_NEW2_30 = 76,
  CARD_PACK_PREMIUM_NEW3 = 77,
  CARD_PACK_PREMIUM_NEW3_5 = 78,
  CARD_PACK_PREMIUM_NEW3_10 = 79,
  CARD_PACK_PREMIUM_NEW3_30 = 80,
  CARD_PACK_1_R = 81,
  CARD_PACK_2_R = 82,
  ARTIST_PACK = 83,
  LIMITED_THEME_CARD = 84,
  LIMITED_CARD_PACK_PREMIUM = 85,
  LIMITED_CARD_PACK_PREMIUM_5 = 86,
  LIMITED_CARD_PACK_PREMIUM_10 = 87,
  LIMITED_CARD_PACK_PREMIUM_30 = 88,
  AD_CARD_PACK_NORMAL = 89,
  AD_CARD_PACK_PREMIUM = 90,
  ARTIST_PACK_PACKAGE = 91,
  CARD_PACK_NORMAL_1 = 92,
  CARD_PACK_NORMAL_2 = 93,
  CARD_PACK_NORMAL_3 = 94,
  EVENT_SELECT_CARD = 95,
  LIMITED_PRISM_CARD_PACK_PREMIUM = 97,
  LIMITED_PRISM_CARD_PACK_PREMIUM_5 = 98,
  LIMITED_PRISM_CARD_PACK_PREMIUM_10 = 99,
  LIMITED_PRISM_CARD_PACK_PREMIUM_30 = 100,
  LEVEL_CARD = 101,
  LEVEL_CARD_PACK_5 = 102,
  LEVEL_CARD_PACK_10 = 103,
  LEVEL_CARD_PACK_30 = 104,
  MAX = 105,  // whatever is asked about all of them
};
