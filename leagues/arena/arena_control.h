#pragma once
#include "data/ranking.h"
#include "data/records/league.h"
#include "foundation/types.h"
#include "wallet/rewards/provide_data.h"

// The arena, above the highest class of the weekly league. No flow opens it: its look-ups find nothing, and its
// requests aren't sent.
class ArenaControl {
 public:
  struct ArenaRanking : Ranking {
    int64_t SortId = 0;  // the server's order of equal rows
    int32_t ListIndex = -1;

    // -1: l stands before r. The higher score, then the one who reached it first.
    static int32_t Compare(const ArenaRanking& l, const ArenaRanking& r);
  };
  struct ArenaWeeklyRanking : ArenaRanking {                             // a player's row
    ArenaWeeklyRanking(const ArenaWeeklyInfo::Ranking&, int32_t index);  // -1: out of no list
  };
  struct ArenaRewardRanking : ArenaRanking {  // ... when the arena is over
    explicit ArenaRewardRanking(const ArenaLeagueReward::Ranking&);
  };
  using Rows = std::vector<Shared<ArenaWeeklyRanking>>;

  // What the server tells of it.
  struct Status {
    bool IsOpened = false;
    DateTime EndTime, RewardEndTime;   // of the arena, and of its week as last ranked
    Rows AllRankingList, RankingList;  // with and without the first place
    Shared<ArenaWeeklyRanking> RankingFirst, MyRanking;
    std::vector<ArenaAvgScore> ArenaAverageScore;  // to enter, by weekly class
    DateTime NextScoreUpdateTime, LastMicCharged, MicChargeEndAt;
    bool IsAvailableJoinArena = false;                       // the player may enter
    std::optional<LeagueWeeklyClass> LastLeagueWeeklyClass;  // his result of last week
    int32_t LastLeagueWeeklyTotalScore = 0, LastLeagueWeeklyRanking = 0;
  };
  static Status& State();

  static void Open();
  static void Close();                                      // the rankings stay
  static Shared<ArenaWeeklyRanking> MyRanking();            // null: the player has no place
  static void SetArenaRankingItem(const ArenaWeeklyInfo&);  // takes over a ranking
  static bool IsReward(DateTime now) { return now >= State().RewardEndTime; }
  static Shared<ArenaWeeklyRanking> Find(int32_t rank);
  static Shared<ArenaWeeklyRanking> GetRankingObjectID(int64_t objectID);
  static int32_t GetRankingIndexByObjectID(int64_t objectID);  // 0: there is none
  static Shared<ArenaWeeklyRanking> GetRanking(int32_t index);

  struct Reward {  // of an arena that is over
    explicit Reward(ArenaLeagueReward);
    ArenaLeagueReward model;
    ProvideList provides;
    std::vector<Shared<ArenaRewardRanking>> RankingList;
    Shared<ArenaRewardRanking> MyRanking;  // null: the player had no place
  };

  static void GetRank(std::function<void(int32_t result)>);
  static void GetArenaData(std::function<void(int32_t result)>);
  static void GetArenaReward(std::function<void(int32_t result, Shared<Reward>)>);  // answers nobody
  static void EnterArena(std::function<void(bool isSucceed, int32_t result)>);

  // --- Names
  static std::optional<ArenaWeeklyClass> GetArenaLeagueClass(LeagueWeeklyClass);  // that the class leads to
  static std::string GetArenaClassName(std::optional<ArenaWeeklyClass>);
  static std::string GetArenaName(LeagueWeeklyClass);
  static std::string GetLeagueClassName(std::optional<LeagueWeeklyClass>);

  static bool HasArenaAverageScoreData(LeagueWeeklyClass);
  static int64_t GetArenaAverageScore(LeagueWeeklyClass);  // 0: unknown
};
