// What the play makes of its notes: combo, score and life, and what the screen shows of a hit or a miss.
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

using JUDGEMENT = Note::JUDGEMENT;

void IngameView::UpdateNotes(const PlayMoment& now, float deltaSec, bool isSeeking) {
  hasScored_ = false;
  Walk.Update({.now = now,
               .deltaSec = deltaSec,
               .secondsInSight = SecondsInSight(),
               .isSeeking = isSeeking,
               .isAutomatic = IsAutoPlay && !IsPaused,
               .hasGuides = EnableNoteGuide,
               .hasLongFlashes = EnableCoolbombLong},
              Effects());
  if (hasScored_) RenderScore();
}

// The harder, the faster.
float IngameView::SecondsInSight() const {
  float seconds = 5;
  if (Difficult == DIFFICULT_MODE::Normal) seconds = 4.25f;
  if (Difficult == DIFFICULT_MODE::Hard || RhythmPorts::IsMusicBattle()) seconds = 3.5f;
  return (SpecialEffects.addSpeed + seconds) / Speed;
}

// --- A touch.

void IngameView::OnHit(Note& note, float rate, JUDGEMENT judge, int32_t tick) {
  if (RhythmPorts::IsMusicBattle())
    HitInBattle(note, rate, judge, tick);
  else
    note.SetJudgement(JudgementCount, rate, judge, tick);
  CountInRehearsal(note.Judge);
  if (note.SpecialType == Note::SPECIAL_TYPE::CollectEvent && note.Judge > JUDGEMENT::Miss) {
    Score->AddCollectNote();
    Effects().SetCollectCount(Score->CollectNoteCount());
  }
  if (note.IsSpecial()) ++SpecialJudgementCount[size_t(note.SpecialType)][size_t(note.Judge)];

  Score->AddScore(note, Life.CurrentRaveBonusRate);
  hasScored_ = true;
  ReportToBattle(note);
  ComboCountMax = std::max(ComboCountMax, ++ComboCount);
  ShowHit(note, true, true);
  if (EnableCardBonus) Effects().RenderCardBonus(note, Score->CurrentCardBonus());
  if (EnableRaveAndGauge) CalcLifeAndFeverState(note.Judge);
}

// Holding on shows that it hits, without earning more.
void IngameView::OnHeld(Note& note) {
  bool isClean = !note.LongInfo->IsReleasedEvenOnce && !note.LongInfo->IsMissEvenOnce;
  if (isClean) Effects().SetComboCount(int32_t(note.Judge));
  ShowHit(note, false, isClean);
}

void IngameView::ShowHit(Note& note, bool isFirst, bool hasJudgement) {
  if (!note.IsLongMiddle()) Effects().HideNoteGuide(note);
  if (EnableRaveFx && Life.IsFever()) Effects().SetTopRaveBonus(std::max(Score->CurrentRaveBonus(), 1));
  if (hasJudgement && EnableJudgement) Effects().RenderJudgement(note, ComboCount, isFirst);
  if (note.Judge == JUDGEMENT::Miss) return;
  if (EnableCoolbomb) Effects().RenderCoolbomb(note, isFirst);
  if (note.LongInfo) note.LongInfo->IsMiss = false;
}

// --- No touch.

void IngameView::OnPassed(Note& note, int32_t tick, bool isSeeking) {
  if (note.IsItem() || note.IsBomb())
    PassInBattle(note, tick);
  else
    OnMiss(note, tick, !isSeeking);
  ReportToBattle(note);
  if (!isSeeking) hasScored_ = true;
}

void IngameView::OnMiss(Note& note, int32_t tick, bool isEffect) {
  bool wasMissed = note.LongInfo && note.LongInfo->IsMiss;
  note.SetJudgement(JudgementCount, 0, JUDGEMENT::Miss, tick);
  CountInRehearsal(JUDGEMENT::Miss);
  ComboCount = 0;
  ++RehearsalMissCount;
  if (!isEffect) return;
  Effects().HideNoteGuide(note);
  if (wasMissed) return;  // a long note costs life only once
  if (EnableRaveAndGauge) CalcLifeAndFeverState(JUDGEMENT::Miss);
  if (EnableMiss && EnableJudgement) Effects().RenderJudgement(note, 0, true);
  if (EnableMiss) Effects().PlayMissShake();
}

void IngameView::OnLeftOver(Note& note, int32_t tick) {
  if (note.LongInfo->IsMiss) {
    note.SetJudgement(JudgementCount, 0, JUDGEMENT::Miss, tick);
    if (RhythmPorts::RehearsalModeState()) ++RehearsalMissCount;
  } else {
    note.SetJudgement(JudgementCount, 0.1f, JUDGEMENT::Good, tick);
    ++LongExceptCount;
  }
  CountInRehearsal(note.Judge);
}

void IngameView::CountInRehearsal(JUDGEMENT judge) {
  if (RhythmPorts::IsRehearsalCounted()) Effects().SetComboCount(int32_t(judge));
}
