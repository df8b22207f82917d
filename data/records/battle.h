/*
 * Holds the data of music battles: the tables that describe seasons and their rewards, and what
 * the server reports about players. MusicBattleSeasonData is the centre, as rewards, user info and
 * results name it by seasonCode. MusicBattleInfo sets the player's own entry beside those of the
 * others.
 */
#pragma once
#include "data/storage.h"
#include "foundation/term.h"

struct MusicBattleSeasonData : IAsset, ITiming {
  int32_t eventNameLocale = 0, helpDescLocale = 0;
  std::string musicCode;
  int32_t playable = 0;                                           // battles a day
  // A start and its end share an index. These are times of day; the dates of the season itself are
  // in ITiming.
  std::array<std::string, 3> playableTimeStart, playableTimeEnd;  // "hours:minutes:seconds"; no start: not used
  static const JsonFields& Fields();
};

// Values and sounds by MusicBattleCommonCodes.
struct MusicBattleCommonData : IAsset {
  std::string url;
  std::string stringValue;
  std::array<std::optional<int32_t>, 5> integerValue;
  std::optional<double> floatValue;
  std::optional<bool> booleanValue;
  static const JsonFields& Fields();
};

struct MusicBattleRewardData : IAsset {
  int16_t seasonCode = 0;
  // Optional, so that a bound that isn't given differs from a bound of 0 wins.
  std::optional<int32_t> winMin, winMax;
  std::array<std::optional<int16_t>, 3> icon;
  std::array<std::optional<int32_t>, 3> quantity;
  static const JsonFields& Fields();
};

// --- What the server says of a season.

struct MusicBattleUserInfo {
  int16_t seasonCode = 0;
  int64_t owner = 0;
  int32_t win = 0, draw = 0, lose = 0, disconnected = 0;
  int16_t status = 0;
  int16_t playableCount = 0;  // battles left
  int32_t totalPlayCount = 0;
  int64_t createdAt = 0;
  int64_t rank = 0;  // 0: none
  std::string nickname;
  int64_t profileImage = 0;
  double rate = 0;  // 0 to 1
  static const JsonFields& Fields();
};

struct MusicBattleInfo {
  MusicBattleUserInfo myPvPRankInfo;
  std::vector<MusicBattleUserInfo> otherPvPRankInfo;  // by rank
  static const JsonFields& Fields();
};

struct MusicBattleResult {
  int16_t seasonCode = 0;
  int64_t rank = 0;
  double rate = 0;  // 0 to 1
  static const JsonFields& Fields();
};
