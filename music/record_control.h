#pragma once
#include "data/records/music.h"
#include "music/song.h"

// The player's records of songs: this month's achievement, the months of a year, the world record's season. The month's
// scores begin anew with each month, also while the game runs.
class RecordControl {
 public:
  static void Open();   // once the records have come
  static void Close();  // with the player

  static constexpr int32_t MaxRecrodYear = 3;  // so many years can be looked back at
  static inline int64_t startAt = 0;  // when the present play began: it counts for that season. Server milliseconds

  // --- The month that the records belong to.
  static void SetMyRecordReceiveTime(int32_t yearMonth);  // 202402
  static void SetMyRecordReceiveTimeClient();             // ... by the clock
  static bool EqualsDataTime();                           // it is the present one

  // --- This month's achievement: songs whose record reaches their qualifying score.
  static int32_t AchievementMusicCount();  // -1: nobody has counted yet
  static bool IsAchievement(int16_t musicCode);
  static bool CheckAchievement(const Record&, const Shared<Song>&);
  static void CheckMonthlyAchievementMusic();  // counts anew
  static void CheckMonthlyAchievementTime();   // ... if a new month has begun

  // --- The months of a year, January first.
  struct MyRecordInfo {
    bool isPlay = false;
    int32_t score = 0;
  };
  static const std::vector<MyRecordInfo>& myRecords();  // of the year that was asked for last
  static std::vector<std::string> GetYears();           // that can be asked for, the oldest first
  static void GetMyRecords(std::function<void(int32_t result)>, int16_t musicCode, std::string year);

  // --- The world record.
  static int16_t GetCurrentWorldRecordCode();  // the season; -1: none
  struct WorldRecords {                        // the player's of one season
    std::vector<MyRecord> Records;
    int32_t Rank = -1;             // from 0; -1: none
    int32_t MusicPlayCount = 0;    // players of the song
    int32_t AchievementCount = 0;  // songs that the player has qualified for
    std::vector<LeaderCard> Cards;
  };
  static void GetMyWorldRecords(std::function<void(int32_t result, const WorldRecords&)>, int16_t musicCode,
                                int16_t worldRecordCode);
};
