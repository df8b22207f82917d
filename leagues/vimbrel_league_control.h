#pragma once
#include "data/ranking.h"
#include "data/records/league.h"
#include "music/music_control.h"

// The Vimbrel league: a song for each day of the week.
class VimbrelLeagueControl {
 public:
  struct MusicData {  // the week's songs
    Shared<VimbrelLeagueMusic> model;
    std::vector<Shared<MusicControl::Data>> MusicDataArray;  // by day

    TimeSpan RemainingTime{};                        // of the week, when the server told them
    bool IsLeagueExpired() const;                    // the week is over
    bool IsExpired() const;                          // another day has begun, or the week is over
    int32_t Today() const { return model->curday; }  // 1 to 7
    Shared<MusicControl::Data> TodayMusicData() const { return MusicDataArray.at(size_t(Today() - 1)); }
  };
  static void GetMusic(std::function<void(int32_t result)>);  // asks for them anew
  static Shared<MusicData> LeagueMusics();                    // null until the server has told them

  struct RankData {
    int64_t Rank = -1;  // from 0; below: none
    double Rate = 0;    // percent of all players
    double TotalScore = 0;
    TimeSpan RemainingTime{};                        // as of the songs
    bool IsExpired() const;                          // of another day, or the week is over
    bool IsReceivedReward() const { return false; }  // a reward waits
    Shared<Ranking> GetMyRanking() const;
  };
  static Shared<RankData> Rank();  // null until the server has told it

  static Shared<MusicControl::Data> SelectedMusic();  // null: none
  static int32_t SelectDay();                         // that song's day, 1 to 7. Today's at first
  static void SetSelectDay(int32_t day);
  static void ChangeMusic(int32_t day, std::function<void(int32_t result)>);  // another song for that day
  static int32_t GetPlayCount(int32_t day);                  // how often the player has played its song
  static void GetRank(std::function<void(int32_t result)>);  // asks for the ranking anew
  static void GetReward(std::function<void(int32_t result, std::optional<VimbrelLeagueReward>)>);
};
