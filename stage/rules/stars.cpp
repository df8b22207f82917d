#include "stage/rules/stars.h"

namespace GameControl {

namespace {

constexpr int32_t mostStars = 3;
constexpr Difficult difficulties[] = {Difficult::EASY, Difficult::NORMAL, Difficult::HARD};

template <class T>
std::optional<T> OfDifficulty(Difficult difficult, std::optional<T> easy, std::optional<T> normal,
                              std::optional<T> hard) {
  switch (difficult) {
    case Difficult::EASY:
      return easy;
    case Difficult::NORMAL:
      return normal;
    case Difficult::HARD:
      return hard;
  }
  return {};
}

}  // namespace

int32_t ParseStar(int32_t grade) {
  bool isGrade = grade >= int32_t(ScoreGrade::EASY_ONE_STAR) && grade <= int32_t(ScoreGrade::HARD_THREE_STAR);
  return isGrade ? grade % mostStars + 1 : 0;
}

std::optional<ScoreGrade> ToScoreGrade(int32_t starCount, Difficult difficult) {
  bool isDifficulty = std::ranges::find(difficulties, difficult) != std::end(difficulties);
  if (!isDifficulty || starCount < 1 || starCount > mostStars) return {};
  return ScoreGrade(int32_t(difficult) * mostStars + starCount - 1);
}

int32_t CalcMusicStarCountByMissRate(float missPercent, const StarLimits& limits) {
  if (missPercent <= limits.three) return 3;
  if (missPercent <= limits.two) return 2;
  return missPercent <= limits.one ? 1 : 0;
}

std::optional<ScoreGrade> GradeOf(const Record& record, Difficult difficult) {
  return OfDifficulty(difficult, record.easyScoreGrade, record.normalScoreGrade, record.hardScoreGrade);
}
std::optional<bool> IsAllPerfect(const Record& record, Difficult difficult) {
  return OfDifficulty(difficult, record.easyAllPerfect, record.normalAllPerfect, record.hardAllPerfect);
}

int32_t GetRecordStarCountByDifficult(const Shared<Record>& record, Difficult difficult) {
  if (!record) return 0;
  bool isEasier = difficult == Difficult::EASY || difficult == Difficult::NORMAL;
  return ParseStar(int32_t(GradeOf(*record, isEasier ? difficult : Difficult::HARD).value_or(ScoreGrade::None)));
}
int32_t GetRecordStarCount(const Shared<Record>& record) {
  int32_t stars = 0;
  for (auto difficult : difficulties) stars += GetRecordStarCountByDifficult(record, difficult);
  return stars;
}

}  // namespace GameControl
