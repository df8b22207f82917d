#pragma once
#include "data/records/music.h"

// Stars: up to three for each difficulty of a song. The server keeps them as grades, which count on from one difficulty
// to the next.
namespace GameControl {

int32_t ParseStar(int32_t grade);                                      // 0 for what is no grade
std::optional<ScoreGrade> ToScoreGrade(int32_t starCount, Difficult);  // none without a star

// What a play earns by its misses, in percent of all notes.
struct StarLimits {
  float one = 0, two = 0, three = 0;  // the most misses for so many stars; each song has its own
};
int32_t CalcMusicStarCountByMissRate(float missPercent, const StarLimits& = {});

// The player's best grade at that difficulty; none when it wasn't cleared, or there is no such difficulty.
std::optional<ScoreGrade> GradeOf(const Record&, Difficult);
std::optional<bool> IsAllPerfect(const Record&, Difficult);

// Without a record there are none.
int32_t GetRecordStarCount(const Shared<Record>&);
int32_t GetRecordStarCountByDifficult(const Shared<Record>&,
                                      Difficult);  // whatever isn't Easy or Normal counts as Hard

}  // namespace GameControl
