#pragma once
#include "content/types.h"
#include "data/enums.h"

// What the views of cards, live themes, albums and rankings draw. ViewControl makes these records, so that each looks
// the same on every screen.

struct CardViewParams {
  Shared<DownloadPath> photoPath, tierPath;  // the picture, and the frame of its grade
  bool isPrism = false;
  Shared<Sprite> prismSprite;  // that came with the game
  Shared<DownloadPath> prismPath;
  bool isLimited = false;
  CardGrade tier{};
  bool isRCard = false;
  bool useReflection = false;
  int32_t maxLevel = 0, level = 0;
  bool isMaterialCard = false;
  int16_t effectType = 0;

  virtual ~CardViewParams() = default;
};

struct CardLargeViewParams : CardViewParams {
  Shared<DownloadPath> emblemPath, themePath, artistPath, backgroundPath;
  std::vector<Shared<DownloadPath>> backgroundAnimPathList;
  double backgroundAnimTime = 0;  // seconds for all of them
  Vec2 emblemPosition, namePosition, themePosition;
  bool isGray = false;
};

struct CardSmallViewParams : CardViewParams {
  bool isEquip = false, isMaterial = false, isNew = false, isLock = false, isLeader = false;
  bool isStencil = false, isGray = false;
  bool isUnExpose = false;  // the picture stays hidden
};

struct CardStatInfoViewParams {
  bool isRCard = false;
  int32_t score = 0, energy = 0, maxCardScore = 0, maxCardEnergy = 0;
  float scoreAmount = 0;
  int32_t scoreColor = 0;
};

struct CardThemeInfoViewParams {
  bool isEmpty = false;
  std::string empty;
  int32_t inactiveArtistCount = 0, memberCount = 0;
  std::vector<int32_t> themeValues;
  int32_t themeLevel = 0;
  bool isRCard = false;
};

struct LiveThemeCardViewParams {
  Shared<DownloadPath> photoPath, signaturePath;
  bool isFrame = false, isLarge = false, isFrameHide = false;

  virtual ~LiveThemeCardViewParams() = default;
};
struct LiveThemeCardSmallViewParams : LiveThemeCardViewParams {
  bool isNew = false;
};
struct LiveThemeCardLargeViewParams : LiveThemeCardViewParams {
  Shared<DownloadPath> artistPath, effectVideoPath;
  std::string backgroundViedeoPath, backgroundViedeoIndex;
};

struct AlbumItemViewParams {
  Shared<DownloadPath> albumPath;
  Color bgColor, fontColor;
  std::string musicName, groupName;
  int32_t starCount = 0;
  int32_t difficult = 0;  // 3: all of it was super-perfect
  bool isCleared = false;
};

struct AlbumStarItemViewParams {
  Shared<DownloadPath> albumPath;
  Color bgColor, fontColor;
  std::string musicName, groupName;
  int64_t score = 0;
  int32_t difficult = 0;
  bool isCleared = false;
  int32_t index = 0;     // day of the league
  int32_t addScore = 0;  // its bonus, in percent
  int32_t changeCount = 0;
};

enum class RankingPlace : int32_t {  // where a row of a ranking stands
  LOBBY_RANK,
  LOBBY_RANK_VIM,
  MUSIC_RANKING,
  RANKING_RESULT,
  CHANGE_RANK,
  LOBBY_RANK_ARENA,
  WORLD_RECORD,
};
enum class RankingType : int32_t { None, My, Promote, Degrade };
enum class LeagueType : int32_t { WeeklyLeague, VimbrelLeague, Arena };

struct LeagueRankReward;  // what a rank gets
struct VimbrelLeagueReward;
struct ArenaReward;

struct RankingItemParams {
  RankingPlace place{};
  RankingType type{};
  LeagueType leagueType{};
  bool isTransformRefresh = false;
  Shared<LeagueRankReward> rewardInfo;
  Shared<VimbrelLeagueReward> rewardVimbrelLeagueInfo;
  Shared<ArenaReward> rewardArenaInfo;
  int32_t rank = 0;  // from 0
  double rate = 0;
  Shared<DownloadPath> emblemPath, profilePath;
  int16_t specialUserCode = 0;
  std::string nickname;
  int64_t score = 0;
  std::string noRecord;
  CardSmallViewParams cardParams;
  std::optional<Color> color;
  bool is1stEffect = false, isMy = false, isPromote = false;
};
