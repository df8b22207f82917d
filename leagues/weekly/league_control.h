#pragma once
#include "data/ranking.h"
#include "data/records/league.h"
#include "leagues/rules/zones.h"
#include "leagues/weekly/league_tables.h"
#include "wallet/rewards/provide_data.h"

// The weekly league: a room of players who share a class. Its empty places have fillers, whom only this device knows.
// When a week ends, only the server decides: server/leagues/week.cpp.
class LeagueControl {
 public:
  static inline int32_t MaxCount = 20;      // places of a room
  static inline int16_t ForcedPromote = 0;  // of the server's configuration

  struct WeeklyRanking : Ranking {  // a player's row
    explicit WeeklyRanking(const LeagueWeeklyInfo::Ranking&);
    explicit WeeklyRanking(int32_t rank) { Rank = rank; }  // nobody's yet
  };
  using Rows = std::vector<Shared<WeeklyRanking>>;

  // --- This week.
  static DateTime EndTime();               // DateNone until the server has told it
  static bool IsReward(DateTime now);      // the week is over
  static LeagueWeeklyClass LeagueClass();  // the player's
  static std::string ClassName();
  static Color ClassColor();
  static const Rows& RankingList();          // the best first. A row's Rank is its place
  static int16_t Promote(), Degrade();       // so many places rise and fall at the week's end
  static std::string TipImageUrl();          // a picture that explains it; empty: there is none
  static Shared<WeeklyRanking> MyRanking();  // null: the player has no place
  static Shared<WeeklyRanking> Find(int32_t rank);
  static Shared<WeeklyRanking> GetRanking(int64_t objectID);     // null for fillers, too
  static int32_t GetLastLeagueAverage(LeagueWeeklyClass);        // last week's score
  static LeagueRankState GetRankingChangeState(const Ranking&);  // as it stands

  static void Open(const LeagueWeeklyInfo&);
  static void Close();
  static bool IsOpened();
  static void GetRank(std::function<void(int32_t result)>);  // asks for the ranking anew

  // --- Last week, once it is over.
  struct RewardRanking : Ranking {
    explicit RewardRanking(const LeagueWeeklyReward::Ranking&);
    explicit RewardRanking(int32_t rank) { Rank = rank; }
  };
  struct Reward {
    explicit Reward(LeagueWeeklyReward);
    LeagueWeeklyReward model;
    ProvideList provides;
    std::vector<Shared<RewardRanking>> RankingList;
    Shared<RewardRanking> MyRanking;  // null: the player had no place

    LeagueWeeklyClass LeagueClass() const { return model.leagueClass; }
    LeagueWeeklyClass UpdateClass() const { return model.updateClass; }
    LeagueWeeklyClass JumpedClass() const { return model.jumpedClass; }
  };
  static void GetWeeklyReward(std::function<void(int32_t result, Shared<Reward>)>);  // null after a failure

  // --- A headphone from each player who has overtaken this one. They are the player's when the answer comes.
  struct LeagueTakeHeadphone {
    std::string Nickname;  // empty: the giver has left the room
    Shared<DownloadPath> ProfilePath;
    int32_t Quantity = 0;
  };
  using Gifts = std::vector<LeagueTakeHeadphone>;
  static void TakeLeagueGiftAll(std::function<void(int32_t result, Gifts)>);

  static void OnWeeklyLeague();  // the room in its older popup, with the player's records
};
