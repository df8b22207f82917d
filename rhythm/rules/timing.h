#pragma once
#include "rhythm/note.h"

// How well a touch hits a note. Seconds; the front window lies before the note.
struct JudgementTiming {
  float SEC_JUDGEMENT_FRONT = 0.3f, SEC_JUDGEMENT_REAR = 0.3f;  // taps and long starts
  float SEC_JUDGEMENT_FRONT_LONG = 0.2f, SEC_JUDGEMENT_REAR_LONG = 0.2f;
  float SEC_JUDGEMENT_FRONT_LONGEND = 0.3f, SEC_JUDGEMENT_REAR_LONGEND = 0.3f;
  std::array<float, 4> RATE_JUDGEMENTS{0, 0.00001f, 0.3f, 0.7f};  // the least rate for each: the best is within 0.09 s

  void ApplyJudgeTimming();  // takes over what the downloaded configuration says

  // 1 on time, 0 at the window's edge, negative outside.
  static float GetRate(float sec, float noteSec, float frontSec, float rearSec);
  float GetRate(float sec, float noteSec) const;
  float GetRateLong(float sec, float noteSec) const;
  float GetRateLongEnd(float sec, float noteSec) const;
  float RateOf(const Note&, float sec) const;  // by the note's own windows

  Note::JUDGEMENT CheckJudgementByTiming(float rate) const;  // Max: none
  bool HasPassed(const Note&, float sec) const;              // no touch can hit it any more
};
