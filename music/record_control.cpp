/*
 * Keeps the month that the player's records belong to, counts the songs that reach their
 * qualifying score in it, and fetches the records of a year or a season. The count rests on
 * receiveTime: when the clock's month no longer matches, reading the count first makes it anew.
 * The yearly months are stored here for myRecords, while a season's records go straight to the
 * caller.
 */
#include "music/record_control.h"

#include "foundation/time.h"
#include "login/login_control.h"
#include "music/music_control.h"
#include "music/world_record_control.h"
#include "net/commands/game.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "stage/game_records.h"

namespace {

using Records = Storage<int16_t, Record>;

struct {
  bool isOpened = false;
  int32_t achievementMusicCount = -1;
  DateTime receiveTime = DateNone;  // a day of the month that the records belong to
  std::vector<RecordControl::MyRecordInfo> months;
} state;

int32_t ResultOf(const Handle& reply) { return reply->isSucceed() ? ResponseCode::OK : reply->code(); }

// The first record of the month counts. Its year was asked for.
RecordControl::MyRecordInfo InfoOf(const std::vector<MyRecord>& records, int month) {
  auto found = std::ranges::find(
      records, month, [](auto& record) { return TimeControl::StringConvertToDate(record.yearMonth).Month(); });
  return found == records.end() ? RecordControl::MyRecordInfo() : RecordControl::MyRecordInfo{true, found->highscore};
}

int FirstYear() {
  auto first = Storage<int16_t, MyRecordData>::IsOpened() ? Storage<int16_t, MyRecordData>::Find(1) : nullptr;
  // Year 1 stands for an unknown beginning. It loses to the year of the account in the comparison
  // below, so that year decides alone.
  int begun = first && first->timeStartAt ? TimeExtension::MsToDateTime(*first->timeStartAt).Year() : 1;
  return std::max(begun, LoginControl::CreatedAt().Year());
}

}  // namespace

void RecordControl::Open() {
  state.isOpened = true;
  // After this the count is unknown and no month matches DateNone, so a receive time has to be set
  // before a song can count as achieved.
  state.achievementMusicCount = -1;
  state.receiveTime = DateNone;
}
void RecordControl::Close() { state = {}; }

// --- The month

void RecordControl::SetMyRecordReceiveTime(int32_t yearMonth) {
  state.receiveTime = TimeControl::IntConvertToDate(yearMonth);
}
void RecordControl::SetMyRecordReceiveTimeClient() {
  // Within the same month the stored day stays as it is.
  if (!EqualsDataTime()) state.receiveTime = TimeControl::CurrentTime().Date();
}
bool RecordControl::EqualsDataTime() {
  auto now = TimeControl::CurrentTime();
  return now.Year() == state.receiveTime.Year() && now.Month() == state.receiveTime.Month();
}

// --- The month's achievement

bool RecordControl::CheckAchievement(const Record& record, const Shared<Song>& song) {
  return song && EqualsDataTime() && record.highscore >= song->MyrecordQualifyingScore();
}

void RecordControl::CheckMonthlyAchievementMusic() {
  // Without records the old count stays; after Open that is -1.
  if (!Records::IsOpened()) return;
  // Scores of another month must go before the counting. CheckAchievement asks for the month as
  // well, so a record counts only while the stored month is the present one.
  if (!EqualsDataTime()) GameControl::RecordScoreAllReset();
  state.achievementMusicCount = 0;
  for (auto record : Records::Values())
    state.achievementMusicCount += CheckAchievement(*record, MusicControl::GetData(record->musicID));
}
void RecordControl::CheckMonthlyAchievementTime() {
  if (!EqualsDataTime()) CheckMonthlyAchievementMusic();
}
int32_t RecordControl::AchievementMusicCount() {
  // Checking at each read is what notices a month that begins while the game runs.
  CheckMonthlyAchievementTime();
  return state.achievementMusicCount;
}

bool RecordControl::IsAchievement(int16_t musicCode) {
  auto record = Records::IsOpened() ? Records::Find(musicCode) : nullptr;
  return record && CheckAchievement(*record, MusicControl::GetData(musicCode));
}

// --- The months of a year

const std::vector<RecordControl::MyRecordInfo>& RecordControl::myRecords() { return state.months; }

std::vector<std::string> RecordControl::GetYears() {
  int now = TimeControl::CurrentTime().Year();
  std::vector<std::string> years;
  // In 2025, with three years to look back at, this gives 2023 to 2025; if the account was made in
  // 2024, only 2024 and 2025.
  for (int year = std::max(now - MaxRecrodYear + 1, FirstYear()); year <= now; year++)
    years.push_back(std::to_string(year));
  if (years.empty()) years.push_back(std::to_string(now));  // the tables begin in the future
  return years;
}

void RecordControl::GetMyRecords(std::function<void(int32_t)> done, int16_t musicCode, std::string year) {
  auto keep = [done](const Handle& reply, const std::vector<MyRecord>& records) {
    // The months are replaced only on success, so after a failure myRecords still holds the year
    // fetched before. They are stored before done is called, which may thus read them at once.
    if (reply->isSucceed()) {
      state.months.clear();
      // There are always twelve entries, so the month's number less one is its index. A month
      // without a record is there with isPlay false.
      for (int month = 1; month <= 12; month++) state.months.push_back(InfoOf(records, month));
    }
    done(ResultOf(reply));
  };
  Game::getMyRecords(keep, musicCode, std::move(year));
}

// --- The world record

int16_t RecordControl::GetCurrentWorldRecordCode() { return WorldRecordControl::GetCurrentWorldRecordSeasonCode(); }

void RecordControl::GetMyWorldRecords(std::function<void(int32_t, const WorldRecords&)> done, int16_t musicCode,
                                      int16_t worldRecordCode) {
  auto pass = [done](const Handle& reply, const std::vector<MyRecord>& records, int32_t rank, int32_t playCount,
                     int32_t achievementCount, const std::vector<LeaderCard>& cards) {
    bool isOk = reply->isSucceed();
    // After a failure the caller gets empty records with rank -1, not what came with the reply.
    done(ResultOf(reply), isOk ? WorldRecords{records, rank, playCount, achievementCount, cards} : WorldRecords());
  };
  Game::getMyWorldRecords(pass, musicCode, worldRecordCode);
}
