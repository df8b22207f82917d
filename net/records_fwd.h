#pragma once

// Records that a command only passes on: their fields stand with their owner. A command that returns one is a template,
// converted where its caller knows the record:
//   template <class Info = LeagueWeeklyInfo>
//   static Handle getRank(LateReply<std::optional<Info>> callback);

// Records and songs.
struct Challenge;
struct FavoriteInfo;
struct MyRecord;
struct Record;
struct ChangeMusic;
struct AssetContext;

// Leagues, arena and battle.
struct LeagueWeeklyInfo;  // with Ranking
struct LeagueWeeklyReward;
struct GiveSendHeadphone;
struct VimbrelLeagueRank;
struct VimbrelLeagueMusic;
struct VimbrelLeagueReward;
struct ArenaWeeklyInfo;  // with Ranking
struct ArenaLeagueReward;
struct ArenaBasicInfo;
struct DailyMic;
struct MusicBattleInfo;
struct MusicBattleResult;

// Events, attendance, season pass.
struct AttendanceInfo;
struct NewAndComebackStatus;
struct ComebackStatus;
struct PlaytimeAttendance;
struct StarPassStateInfo;
struct CollectEventInfo;
struct PlayGotcha;
struct GameEventInfo;

// Lobby and notices.
struct News;
struct ADInfo;
struct UpdateNotice;
struct UpdateNoticeInfo;
