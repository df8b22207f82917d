#pragma once
#include "leagues/arena/arena_control.h"
#include "leagues/weekly/league_control.h"
#include "wallet/user_control.h"

// What the server knows of players beside their records.
namespace UserControl {

// --- The player's own statistics: -1 until GetMyStatistics has brought them.
void GetMyStatistics(Answer);
void SetStatistics(StatisticsInfoType, std::string target, int32_t value, Answer);
int16_t WeeklyBestScoreMusicCode(), WeeklyMostPlayMusicCode();
int32_t WeeklyBestScoreMusicScore(), WeeklyMostPlayMusicCount();
Card WeeklyVimbrelCard();  // an empty one when there is none
int32_t WeeklyVimbrelScore();
int32_t MonthlyAllSuperPerpectMusicCount(), MonthlyPlayCount(), MonthlyMyRecordCount(), MonthlyAttendanceCount();
int32_t BestCardbook();

// --- Pictures and videos of songs that the player unlocks.
void GetUserMusicContentsStatus(Answer);
void UnlockUserMusicContents(int16_t contentsCode, int16_t type, Answer);
std::optional<MusicContentInfo> GetMusicContentInfo(int16_t contentCode);
bool IsHaveMusicContent(int16_t contentCode);

// --- Other players. Nothing is kept. After a failure the records are empty.
void GetOtherPlayerInfo(int64_t targetUserObjectID, std::function<void(int32_t, std::optional<PlayerInfo>)>);
void GetOtherStatistics(int64_t targetUserObjectID, std::function<void(int32_t, std::vector<StatisticsInfo>)>);
void SearchUser(std::string nickname, std::function<void(int32_t, std::vector<SearchUserInfo>)>);  // best match first
void GetUserInfo(std::string name, std::function<void(int32_t, std::optional<User>)>);

// Also the league's class, -1 for none, and the rows of both rankings, null for none.
using PlayerPlaces = std::function<void(int32_t result, int32_t leagueClass, Shared<LeagueControl::WeeklyRanking>,
                                        Shared<ArenaControl::ArenaWeeklyRanking>)>;
void GetUserInfo(int64_t objectID, PlayerPlaces);

}  // namespace UserControl
