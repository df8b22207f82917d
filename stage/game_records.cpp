#include "stage/game_records.h"

#include "app/ports/stage.h"
#include "data/storage.h"
#include "music/record_control.h"
#include "net/ports.h"
#include "net/time_control.h"
#include "stage/missions.h"

namespace {

using Records = Storage<int16_t, Record>;
using GameControl::Music;

// A record that can't be read costs itself, not the sign-in.
void OpenRecords(const Json& musicList) {
  std::vector<Shared<Record>> records;
  auto* rows = musicList.as<Json::Array>();
  for (auto& row : rows ? *rows : Json::Array()) try {
      records.push_back(std::make_shared<Record>(fromJson<Record>(row)));
    } catch (const JsonError& error) {
      DebugX::LogWarning("the record of song {0}: {1}", row["musicID"].text(), error);
    }
  Records::Open(records, [](auto& record) { return record.musicID; });
}

// For screens that may also show songs while nobody is signed in.
template <class Answer>
auto OfPlayer(Answer (*ask)(const Music&, Difficult)) {
  return [ask](int32_t music, int32_t difficult) {
    return Records::IsOpened() ? ask(MusicControl::GetData(int16_t(music)), Difficult(difficult)) : Answer();
  };
}

const bool isFilled = [] {
  NetPorts::OpenRecords = &OpenRecords;
  Ports::GameControl_GetMusicStarCount = [](int32_t music, int32_t difficult) {
    return Records::IsOpened() ? GameControl::GetMusicStarCount(int16_t(music), Difficult(difficult)) : 0;
  };
  Ports::GameControl_IsCleared = OfPlayer<bool>(&GameControl::IsCleared);
  Ports::GameControl_IsAllSuperPerfectCleared = OfPlayer<bool>(&GameControl::IsAllSuperPerfectCleared);
  return true;
}();

Shared<Record> RecordOf(const Music& music) { return music ? GameControl::GetRecord(music->Code()) : nullptr; }

bool IsOpenOrGraded(const Music& music, Difficult difficult) {
  return music && (!music->IsLocked() || GameControl::ContainsGrade(RecordOf(music), difficult));
}

void Reset(Record& record) {
  record.highscore = 0;
  record.updatedAt = TimeControl::CurrentTimeUnixMs();
}

}  // namespace

namespace GameControl {

Shared<Record> GetRecord(int16_t musicCode) { return Records::Find(musicCode); }

// --- Stars

int32_t GetMusicStarCount(int16_t musicCode, Difficult difficult) {
  bool exists = difficult >= Difficult::EASY && difficult <= Difficult::HARD;
  return exists ? GetRecordStarCountByDifficult(GetRecord(musicCode), difficult) : 0;
}

int32_t GetAllSuperPerfectStarCount(const std::vector<Music>& musics, Difficult difficult) {
  return int32_t(
      std::ranges::count_if(musics, [difficult](auto& music) { return IsAllSuperPerfectCleared(music, difficult); }));
}

int16_t ExtractStarCount(const std::vector<int16_t>& musicCodes, const GetStarCallback& starsOf) {
  int16_t sum = 0;
  for (auto code : musicCodes)
    if (auto record = GetRecord(code)) sum = int16_t(sum + starsOf(record));
  return sum;
}
int16_t ExtractStarCount(const std::vector<Music>& musics, const GetStarCallback& starsOf) {
  std::vector<int16_t> codes;
  for (auto& music : musics) codes.push_back(music->Code());
  return ExtractStarCount(codes, starsOf);
}

void CalcStarCountAll() {
  StarCountAll_ = 0;
  for (auto record : Records::Values()) StarCountAll_ += GetRecordStarCount(record);
}

// --- Clears

bool IsCleared(const Music& music, Difficult difficult) {
  return music && (IsOpenOrGraded(music, difficult) || IsOpenOrGraded(music->Link(), difficult));
}
bool IsCleared(const Music& music) { return ContainsGrade(RecordOf(music), Difficult::EASY); }
bool IsLocked(const Music& music, Difficult difficult) { return !IsCleared(music, difficult); }
bool IsCanPlay(const Music& music, Difficult difficult) {
  return IsCleared(music, difficult) || UnlockMission::IsMision(music, difficult);
}
bool IsPriorCleared(const Music& music) { return music && (!music->PriorMusic() || IsCleared(music->PriorMusic())); }

bool IsAllSuperPerfectCleared(const Music& music, Difficult difficult) {
  auto record = RecordOf(music);
  return record && IsAllPerfect(*record, difficult).value_or(false);
}

bool IsUnlock(const Music& music) {
  auto record = RecordOf(music);
  return record && record->isForceUnlock;
}
void SetForceUnlock_Client(int16_t musicCode) {
  auto record = GetRecord(musicCode);
  if (!record) {
    record = std::make_shared<Record>();
    record->musicID = musicCode;
    Records::Add(musicCode, record);
  }
  record->isForceUnlock = true;
}

// --- Months

bool IsSameMonth() {
  auto now = TimeControl::CurrentTime();
  return now.Year() == MyRecordListingTime.Year() && now.Month() == MyRecordListingTime.Month();
}

void RecordScoreAllReset() {
  if (!Records::IsOpened()) return;
  for (auto record : Records::Values()) Reset(*record);
  RecordControl::SetMyRecordReceiveTimeClient();
}
void RecordScoreReset(int16_t musicCode) {
  auto record = Records::IsOpened() ? GetRecord(musicCode) : nullptr;
  if (record) Reset(*record);
}

}  // namespace GameControl
