#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"
#include "net/records.h"

enum class LeagueWeeklyClass : int32_t {
  CLASS_B1,
  CLASS_B2,
  CLASS_B3,
  CLASS_S1,
  CLASS_S2,
  CLASS_S3,
  CLASS_G1,
  CLASS_G2,
  CLASS_G3,
  CLASS_P1,
  CLASS_P2,
  CLASS_P3,
  CLASS_M1,
  CLASS_M2,
  CLASS_M3,
};
enum class ArenaWeeklyClass : int32_t { CLASS_M };

// --- The weekly league.

// `code` is the LeagueWeeklyClass.
struct LeagueWeeklyInfoData : IAsset {
  int32_t className = 0;
  std::string classColor;  // RRGGBBAA
  std::string tipImage;
  int16_t degrade = 0, promote = 0;  // places at either end of a room that go down and up
  double scoreRate = 0;
  int32_t rateLocale = 0, bonusLocale = 0;
  static const JsonFields& Fields();
};

struct LeagueWeeklyRewardData : IAsset, ITiming {
  PaymentCategory paymentCategory{};
  LeagueWeeklyClass leagueClass{};
  int32_t grade = 0;  // the rank, from 0
  int32_t itemType = 0;
  int32_t quantity = 0;
  static const JsonFields& Fields();
};

// Fills a room's empty places.
struct NpcData : IAsset {
  int32_t nickname = 0;
  int32_t profileCode = 0;
  static const JsonFields& Fields();
};

struct LeagueWeeklyInfo {
  // An empty place has no objectID.
  struct Ranking : User {
    int32_t level = 0;
    int64_t updatedAt = 0;
    std::array<int16_t, 5> musicID{};  // -1: none
    std::array<int32_t, 5> score{};
    bool isArenaMember = false;
    static const JsonFields& Fields();
  };
  LeagueWeeklyClass leagueClass{};
  std::vector<int32_t> lastWeekAverage;  // by class
  int64_t endAt = 0;
  std::vector<Ranking> ranking;
  static const JsonFields& Fields();
};

// Last week's.
struct LeagueWeeklyReward {
  struct Ranking : User {
    int64_t updatedAt = 0;
    int32_t totalScore = 0;
    static const JsonFields& Fields();
  };
  LeagueWeeklyClass leagueClass{}, updateClass{};  // played in, and going to
  LeagueWeeklyClass jumpedClass{};                 // going to with a jump-up ticket
  std::vector<RecentProvide> reward;
  std::vector<Ranking> ranking;
  static const JsonFields& Fields();
};

// A gift of somebody who went past the player.
struct GiveSendHeadphone {
  int64_t senderID = 0;
  int32_t quantity = 0;
  std::optional<PaymentCategory> provideItem;
  static const JsonFields& Fields();
};

// --- The Vimbrel league, with a song for each day of the week.

struct QuarvStageRewardData : IAsset {
  std::optional<int32_t> gradeMin, gradeMax;  // ranks
  std::optional<int32_t> rangeMin, rangeMax;  // percent of all players
  std::string rewardItem;                     // [{"p": id, "q": quantity, "b": enabled}, ...]
  int32_t localeName = 0;
  std::array<std::optional<int16_t>, 5> iconCode;
  std::array<std::optional<int32_t>, 5> itemValue;
  static const JsonFields& Fields();
};

struct VimbrelLeagueMusic {
  struct MusicInfo {
    int32_t music = 0;
    int64_t score = 0;
    int32_t count = 0, changeCount = 0;
    static const JsonFields& Fields();
  };
  int32_t yearWeek = 0;
  int32_t curday = 0;                // 1 to 7
  std::vector<MusicInfo> musicList;  // by day
  static const JsonFields& Fields();
};

struct VimbrelLeagueRank {
  struct RankInfo : User {
    double totalScore = 0;
    int64_t rank = 0, shardID = 0;
    static const JsonFields& Fields();
  };
  int32_t yearWeek = 0;
  int32_t curDay = 0;
  int64_t rank = 0;  // from 0; below: none
  double totalScore = 0;
  double rate = 0;          // percent of all players
  bool isReceived = false;  // a reward waits
  std::vector<RankInfo> rankList;
  static const JsonFields& Fields();
};

struct VimbrelLeagueReward {
  int32_t turn = 0;
  int64_t rank = 0, score = 0;
  double rate = 0;
  LeaderCard leaderCard;
  std::vector<RecentProvide> reward;
  static const JsonFields& Fields();
};

// The new song of a day.
struct ChangeMusic {
  int16_t day = 0;
  int32_t music = 0;
  int64_t score = 0;
  int32_t count = 0, changeCount = 0;
  static const JsonFields& Fields();
};

// --- The arena. Its tables aren't loaded.

struct ArenaInfoData : IAsset {
  int16_t entryLeague = 0;  // LeagueWeeklyClass
  int16_t averageRankingMin = 0, averageRankingMax = 0;
  int32_t arenaLocale = 0;
  int16_t arenaIcon = 0;
  std::array<int16_t, 2> entryFeeItem{};
  std::array<int32_t, 2> entryFeeValue{};
  std::array<int16_t, 2> entryFeeIcon{}, payment{};
  std::array<int16_t, 2> entryRewardItem{};
  std::array<int32_t, 2> entryRewardValue{};
  std::array<int16_t, 2> entryRewardIcon{};
  int16_t dailyRewardItem = 0, dailyRewardValue = 0;
  std::array<int32_t, 6> helpLocale{};
  int16_t backgroundURL = 0;
  std::optional<int64_t> arenaStartTime, arenaEndTime;
  static const JsonFields& Fields();
};

struct ArenaRewardData : IAsset {
  int32_t gradeMin = 0;             // the rank, from 0
  std::optional<int32_t> gradeMax;  // behind the last rank
  int16_t itemCategory = 0;
  int32_t rewardItem = 0, rewardValue = 0;
  int32_t rankingLocale = 0;
  static const JsonFields& Fields();
};

struct ArenaWeeklyInfo {
  struct Ranking : User {
    int32_t level = 0;
    int64_t firstPlayAt = 0, updatedAt = 0;
    std::array<int16_t, 8> musicID{};
    std::array<int32_t, 8> score{};
    int64_t sortId = 0;
    static const JsonFields& Fields();
  };
  ArenaWeeklyClass leagueClass{};
  std::vector<int32_t> lastWeekAverage;
  int64_t arenaEndAt = 0;
  std::vector<Ranking> ranking;
  Ranking rankingTop1;
  int32_t myRank = 0;
  int64_t lastMicCharged = 0, micChargeEndAt = 0;
  static const JsonFields& Fields();
};

struct ArenaLeagueReward {
  struct Ranking : User {
    int64_t updatedAt = 0;
    int32_t totalScore = 0;
    int64_t sortId = 0;
    static const JsonFields& Fields();
  };
  int32_t myRank = 0;
  std::vector<RecentProvide> reward;
  std::vector<Ranking> ranking, rankingTop3;
  static const JsonFields& Fields();
};

struct ArenaAvgScore {
  int32_t grade = 0;  // LeagueWeeklyClass
  int64_t score = 0;
  static const JsonFields& Fields();
};

struct ArenaBasicInfo {
  std::vector<ArenaAvgScore> scoreList;
  std::optional<int64_t> scoreUpdateTime;
  std::optional<bool> isAvailableArena;
  std::optional<int64_t> arenaEndAt;
  std::optional<int32_t> lastLeagueTotalScore, lastLeagueClass, lastLeagueRank;
  static const JsonFields& Fields();
};

struct DailyMic {
  int32_t mic = 0, freeMic = 0, count = 0;
  static const JsonFields& Fields();
};
