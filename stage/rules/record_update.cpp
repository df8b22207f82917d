#include "stage/rules/record_update.h"

namespace GameControl {

namespace {

constexpr std::optional<ScoreGrade> Record::* gradeOf[] = {&Record::easyScoreGrade, &Record::normalScoreGrade,
                                                           &Record::hardScoreGrade};
constexpr std::optional<bool> Record::* allPerfectOf[] = {&Record::easyAllPerfect, &Record::normalAllPerfect,
                                                          &Record::hardAllPerfect};

// Clocks may have gone back since the last play, but a record's time never does.
int64_t Later(int64_t before, int64_t now) { return before < now ? now : before + 1; }

}  // namespace

Record NewRecord(int16_t musicCode, const ClearedPlay& play) {
  Record record;
  record.musicID = musicCode;
  record.highscore = play.isSameMonth ? play.score : 0;
  record.updatedAt = play.timeMs;
  record.seasonCode = play.season;
  if (play.season != -1) {
    record.worldRecordHighscore = play.score;
    record.worldrecordUpdatedAt = play.timeMs;
  }
  bool isAllPerfect = play.isAllSuperPerfect;
  for (size_t i = 0; i < play.grades.size(); ++i) {
    record.*gradeOf[i] = play.grades[i];
    record.*allPerfectOf[i] = play.grades[i] && std::exchange(isAllPerfect, false);
  }
  return record;
}

bool UpdateRecord(Record& record, const ClearedPlay& play) {
  bool isBest = false;
  bool isFirstOfSeason = record.seasonCode != play.season;
  if (play.season != -1 && (isFirstOfSeason || record.worldRecordHighscore.value_or(0) < play.score)) {
    record.worldRecordHighscore = play.score;
    record.worldrecordUpdatedAt = Later(record.worldrecordUpdatedAt.value_or(0), play.timeMs);
    record.seasonCode = play.season;
    isBest = true;
  }
  if (record.highscore < play.score) {
    record.highscore = play.isSameMonth ? play.score : 0;
    record.updatedAt = Later(record.updatedAt, play.timeMs);
    record.seasonCode = play.season;
    isBest = true;
  }
  for (size_t i = 0; i < play.grades.size(); ++i) {
    if (!play.grades[i]) continue;
    auto& grade = record.*gradeOf[i];
    grade = std::max(grade.value_or(ScoreGrade::None), *play.grades[i]);
    auto& isAllPerfect = record.*allPerfectOf[i];
    isAllPerfect = play.isAllSuperPerfect || isAllPerfect.value_or(false);
  }
  return isBest;
}

}  // namespace GameControl
