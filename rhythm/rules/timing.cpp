/*
 * Turns the distance in time between a touch and a note into a rate, and the rate into a
 * judgement. RateOf picks the windows by the kind of note, and CheckJudgementByTiming compares the
 * result with the thresholds. ApplyJudgeTimming replaces both windows and thresholds, so it has to
 * run before the touches it should affect.
 */
#include "rhythm/rules/timing.h"

#include "data/config.h"

void JudgementTiming::ApplyJudgeTimming() {
  using enum GameConfig;
  SEC_JUDGEMENT_FRONT = SEC_JUDGEMENT_REAR = ConfigControl::GetSafe(0.3f, SEC_JUDGEMENT_DEFAULT);
  SEC_JUDGEMENT_FRONT_LONG = SEC_JUDGEMENT_REAR_LONG = ConfigControl::GetSafe(0.2f, SEC_JUDGEMENT_LONG_DEFAULT);
  SEC_JUDGEMENT_FRONT_LONGEND = SEC_JUDGEMENT_REAR_LONGEND =
      ConfigControl::GetSafe(0.3f, SEC_JUDGEMENT_LONGEND_DEFAULT);
  constexpr std::array thresholds{RATE_JUDGEMENT_GOOD, RATE_JUDGEMENT_PERFECT, RATE_JUDGEMENT_SPERFECT};
  // Entry 0 keeps its 0, so a touch right at the window's edge still gets the lowest judgement.
  for (size_t i = 0; i < thresholds.size(); ++i)
    RATE_JUDGEMENTS[i + 1] = ConfigControl::GetSafe(RATE_JUDGEMENTS[i + 1], thresholds[i]);
}

float JudgementTiming::GetRate(float sec, float noteSec, float frontSec, float rearSec) {
  // 0.15 s late in a window of 0.3 s gives 0.5. A touch exactly on time divides by the rear
  // window, which must not be 0.
  return 1 - std::abs(sec - noteSec) / (sec < noteSec ? frontSec : rearSec);
}
float JudgementTiming::GetRate(float sec, float noteSec) const {
  return GetRate(sec, noteSec, SEC_JUDGEMENT_FRONT, SEC_JUDGEMENT_REAR);
}
float JudgementTiming::GetRateLong(float sec, float noteSec) const {
  return GetRate(sec, noteSec, SEC_JUDGEMENT_FRONT_LONG, SEC_JUDGEMENT_REAR_LONG);
}
float JudgementTiming::GetRateLongEnd(float sec, float noteSec) const {
  return GetRate(sec, noteSec, SEC_JUDGEMENT_FRONT_LONGEND, SEC_JUDGEMENT_REAR_LONGEND);
}

float JudgementTiming::RateOf(const Note& note, float sec) const {
  if (note.IsLongEnd()) return GetRateLongEnd(sec, note.SecCali);
  return note.IsLongMiddle() ? GetRateLong(sec, note.SecCali) : GetRate(sec, note.SecCali);
}

Note::JUDGEMENT JudgementTiming::CheckJudgementByTiming(float rate) const {
  // From the best down, so the thresholds must rise with the index: by the defaults 0.5 misses
  // 0.7, reaches 0.3 and yields 2.
  for (size_t judge = RATE_JUDGEMENTS.size(); judge-- > 0;)
    if (rate >= RATE_JUDGEMENTS[judge]) return Note::JUDGEMENT(judge);
  return Note::JUDGEMENT::Max;
}

bool JudgementTiming::HasPassed(const Note& note, float sec) const {
  float limit = SEC_JUDGEMENT_REAR;
  if (note.IsItem() || note.IsBomb())
    limit = SEC_JUDGEMENT_REAR * 0.1f;
  else if (note.IsLongEnd())
    limit = SEC_JUDGEMENT_REAR_LONGEND;
  else if (note.IsLongMiddle())
    limit = SEC_JUDGEMENT_REAR_LONG;
  return sec > note.SecCali + limit;
}
