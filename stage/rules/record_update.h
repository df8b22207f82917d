#pragma once
#include "data/records/music.h"

// What a cleared play changes in the player's record of the song. The server reckons the same for itself.
namespace GameControl {

using Grades = std::array<std::optional<ScoreGrade>, 3>;  // easy, normal, hard; none: wasn't played

struct ClearedPlay {
  int32_t score = 0;
  int64_t timeMs = 0;
  Grades grades{};
  bool isAllSuperPerfect = false;
  bool isSameMonth = false;  // the records are those of this month; else they begin anew, with 0
  int16_t season = -1;       // of the world record; -1: there is none
};

Record NewRecord(int16_t musicCode, const ClearedPlay&);
bool UpdateRecord(Record&, const ClearedPlay&);  // true: the best score of the month or the season

}  // namespace GameControl
