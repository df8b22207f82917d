#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"
#include "net/records.h"

struct MusicData : IAsset {
  bool isLocked = false;
  std::optional<int16_t> linkedMusic;
  std::optional<int16_t> priorMusic;  // to be cleared first
  int32_t localeName = 0, localeDisplayGroupName = 0;
  std::string composer;  // several are parted by commas
  std::string album;
  std::string albumBgColor, albumFontColor;  // RRGGBBAA
  std::string previewSound, sound;
  std::string image;
  std::string seqEasy, seqNormal, seqHard, seqMusicBattle;
  bool isMusicBattle = false;
  std::optional<int64_t> timeStartAt;
  std::string analyticsData;
  bool isHidden = false, challengable = false;
  std::optional<int16_t> index, index2;
  int16_t indexAlphabet = 0;
  int16_t easyPatternCount = 0, normalPatternCount = 0, hardPatternCount = 0, musicBattlePatternCount = 0;
  int32_t group = 0;
  float oneStarMaxMiss = 0, twoStarMaxMiss = 0, threeStarMaxMiss = 0;  // percent of all notes
  float cardRotation = 0;
  std::optional<int32_t> albumName;
  int16_t trackNumber = 0;
  std::optional<int64_t> releaseDate;
  std::string musicType;   // several are parted by commas
  bool isFavorte = false;  // the player's own, as is playCount
  int32_t playCount = 0;
  std::string artistCode;
  int32_t myrecordQualifyingScore = 0, worldrecordQualifyingScore = 0;
  bool isMultiTempo = false;
  static const JsonFields& Fields();
};

// Rewards for a month's records.
struct MyRecordData : IAsset, ITiming {
  int16_t clearMusicMin = 0, clearMusicMax = 0;
  std::array<std::optional<int16_t>, 5> icon;
  std::array<std::optional<int32_t>, 5> quantity;
  static const JsonFields& Fields();
};

// Seasons of world records, and their rewards.
struct WorldRecordData : IAsset, ITiming {
  std::optional<bool> version;
  std::optional<int32_t> rewardAchieveCount, rank;
  int16_t seasonCode = 0;
  std::array<std::optional<int16_t>, 5> icon;
  std::array<std::optional<int32_t>, 5> quantity;
  static const JsonFields& Fields();
};

struct MusicContentsTabData : IAsset {
  std::optional<int16_t> tabOrderIndex;
  std::optional<int64_t> tabName;
  int16_t musicCode = 0;
  static const JsonFields& Fields();
};

// Pictures and videos of a song, unlocked by missions.
struct MusicContentsData : IAsset, ITiming {
  std::optional<int16_t> contentsOrderIndex;
  std::optional<int64_t> contentsName;
  std::string previewImage;
  std::string contentsResource;  // a picture or a video, by `type`
  std::optional<int64_t> descLocale;
  std::string uri;
  int16_t tabCode = 0;
  MusicContentInfo::Type type{};
  std::optional<int16_t> conditionCode;
  std::optional<int16_t> value;  // what the condition counts up to
  static const JsonFields& Fields();
};

// A song that may turn up after a play.
struct HiddenGameData : IAsset, ITiming {
  int16_t musicCode = 0;
  std::string loadingImage;
  std::optional<Difficult> forceDifficult;
  float rate = 0;               // chance of being drawn, 0 to 1
  std::string conditionScript;  // one condition a line
  static const JsonFields& Fields();
};

// --- What the server says of the player's songs.

// Results of one song.
struct Record {
  int16_t musicID = 0;
  int32_t highscore = 0;  // of this month
  std::optional<int32_t> worldRecordHighscore;
  std::optional<int64_t> worldrecordUpdatedAt;
  std::optional<ScoreGrade> easyScoreGrade, normalScoreGrade, hardScoreGrade;
  int64_t updatedAt = 0;
  int32_t seasonCode = 0;  // of the world record
  bool isForceUnlock = false;
  std::optional<bool> easyAllPerfect, normalAllPerfect, hardAllPerfect;
  static const JsonFields& Fields();
};

// Of a month or a season.
struct MyRecord {
  int16_t musicID = 0;
  int32_t highscore = 0;
  std::optional<ScoreGrade> easyScoreGrade, normalScoreGrade, hardScoreGrade;
  int64_t updatedAt = 0;
  std::string yearMonth;  // yyyyMM
  std::vector<LeaderCard> cards;
  static const JsonFields& Fields();
};

struct WorldRecord {
  int16_t musicID = 0;
  int32_t highscore = 0;
  int64_t updatedAt = 0;
  static const JsonFields& Fields();
};

// A score to reach within a few tries.
struct Challenge {
  int16_t musicID = 0, difficult = 0, missionType = 0;
  int32_t achieveReference = 0;  // the score
  int32_t rewardItem = 0;
  int16_t quantity = 0;
  uint8_t remainingCount = 0;  // tries
  static const JsonFields& Fields();
};

struct MusicCountInfo {
  int16_t code = 0;
  int32_t count = 0;
  static const JsonFields& Fields();
};

struct GroupCountInfo {
  int32_t code = 0, count = 0;
  static const JsonFields& Fields();
};

// The player's favourites, and what is played often.
struct FavoriteInfo {
  int16_t code = 0;
  std::vector<int16_t> favoriteMusics;
  std::vector<int32_t> favoriteGroups;
  std::vector<MusicCountInfo> playCount;
  std::vector<GroupCountInfo> oftenPlayGroups;
  std::vector<MusicCountInfo> oftenPlayMusics;
  std::vector<MusicCountInfo> worldOftenPlayCount, worldFavoriteCount;  // of all players
  static const JsonFields& Fields();
};
