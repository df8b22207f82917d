#pragma once
#include "data/ranking.h"
#include "data/records/league.h"

// The weekly league.
class LeagueControl {
 public:
  struct WeeklyRanking : Ranking {  // a player's row
    explicit WeeklyRanking(const LeagueWeeklyInfo::Ranking&);
  };

  static DateTime EndTime();               // of the week; DateNone until the server has told it
  static bool IsReward(DateTime now);      // the week is over
  static LeagueWeeklyClass LeagueClass();  // the player's
  static std::string ClassName();
  static const std::vector<Shared<WeeklyRanking>>& RankingList();  // the best first
  static int16_t Promote(), Degrade();                             // so many places rise and fall at the week's end
  static std::string TipImageUrl();                                // a picture that explains it; empty: there is none
  static Shared<WeeklyRanking> MyRanking();                        // null: the player has no place
  static void GetRank(std::function<void(int32_t result)>);        // asks for the ranking anew
};

// What the league's classes give.
class LeagueWeeklyRewardControl {
 public:
  struct Data {
    std::string BonusText;  // of the rhythm points after a play
    Color ClassColor;
  };
  static Shared<Data> FindClass(LeagueWeeklyClass);  // null: there is none
};
