#pragma once
#include "data/storage.h"

// What is counted. From 1000: in a week, from 5000: for an event, from 6001: for the season pass.
enum class MissionType : int32_t {
  ARTIST_CLEAR,
  MUSIC_CLEAR,
  CARD_INTENSIFY,
  CARDPACK_BUY,
  VIMBREL_LEAGUE_PLAY,
  DAILY_MISSION_CLEAR,
  ARTIST_CLEAR_NONE_DIFFICULT,
  MUSIC_CLEAR_NONE_DIFFICULT,
  MUSIC_PLAY = 1000,
  CARD_INTENSIFY_FOR_WEEKLY,
  CARDPACK_BUY_FOR_WEEKLY,
  VIMBREL_LEAGUE_PLAY_FOR_WEEKLY,
  AD_WATCH,
  DAILY_MISSION_CLEAR_FOR_WEEKLY,
  WEEKLY_MISSION_CLEAR,
  EVENT_STAR_LEAGUE = 5000,
  EVENT_CLEAR_COUNT,
  EVENT_GATHER_CARD,
  EVENT_CARD_INTENSIFY_TRY,
  EVENT_MISSION_CLEAR,
  STARPASS_MUSIC_CLEAR = 6001,
  STARPASS_CARD_GET,
  NONE,
};

// The condition of a mission.
struct MissionDetailData : IAsset {
  MissionType type{};
  std::string conditionScript;  // {"music": 12, "difficult": 2}, or empty
  static const JsonFields& Fields();
};

// Of a day or a week.
struct MissionData : IAsset {
  int64_t titleLocale = 0, descLocale = 0;
  int16_t conditionCode = 0;
  int64_t value = 0;  // what the condition counts up to
  int16_t index = 0;
  int64_t itemName = 0;
  int32_t rewardQuantity = 0;
  int16_t itemIcon = 0;
  std::string uri;
  int16_t conditionIcon = 0;
  static const JsonFields& Fields();
};

struct EventMissionData : IAsset {
  int16_t eventCode = 0;  // EventManagementData::eventCode
  int16_t groupCode = 0;  // from 1
  std::optional<int16_t> priorMission;
  std::optional<int64_t> tabTitleLocale, missionDescLocale;
  std::string backgroundImage;
  int64_t titleLocale = 0;
  std::optional<int64_t> descLocale;
  int16_t conditionCode = 0;
  int64_t value = 0;  // what the condition counts up to
  int64_t itemName = 0;
  int16_t itemIcon = 0;
  int32_t rewardQuantity = 0;
  std::string uri;
  int16_t index = 0;
  static const JsonFields& Fields();
};
