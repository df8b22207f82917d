// The walk over the notes in sight: where they are, whether a touch hits them, and when they are over.
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"

using JUDGEMENT = Note::JUDGEMENT;

// --- How fast notes come.

void IngameView::SetNoteSpeed() {
  float seconds = 5;
  if (Difficult == DIFFICULT_MODE::Normal) seconds = 4.25f;
  if (Difficult == DIFFICULT_MODE::Hard || RhythmPorts::IsMusicBattle()) seconds = 3.5f;
  ViewDuration = int32_t(Tempo.tickPerSec * double((SpecialEffects.addSpeed + seconds) / Speed));
  ComboDivision = float(Tempo.secPerBeat / 6);
}

void IngameView::UpdateTempo() {
  if (isMultiTempo_) {
    Tempo = *Sequencer->GetTempo(0);
    DynamicTempos.Refresh(Sequencer->TempoId());
  }
  SetNoteSpeed();
}

// --- The walk.

void IngameView::UpdateNotes(const Moment& now, float deltaSec, bool isSeeking) {
  if (!Sequencer) return;
  NotePass pass{now, deltaSec, isSeeking};
  UpdateTempo();
  BottomNotes.clear();
  LongL = LongR = nullptr;
  if (Sequencer->ViewEvent(0, now.tick + ViewDuration, false, BeforePlayStartEventId)) {
    RenderNoteBuffer.clear();
    auto& ids = Sequencer->ViewEventList;
    for (int32_t i = 0; i < ids.Count(); ++i)
      if (!UpdateNote(pass, (*Notes)[size_t(ids[i])])) break;
  }
  UpdateLongNotes(pass);
  for (auto note = RenderNoteBuffer.rbegin(); note != RenderNoteBuffer.rend(); ++note)
    Effects().RenderNote(**note, now.beat01);
  if (isSeeking) return;

  auto laneOf = [](const LongNoteInfo* held) { return held && held->Touch ? held->Touch->ChannelId() : -1; };
  if (EnableCoolbombLong) Effects().RenderLongCoolbomb(pass.isHolding, laneOf(LongL), laneOf(LongR));
  if (pass.isScoring) RenderScore();
}

bool IngameView::UpdateNote(NotePass& pass, Note& note) {
  if (note.IsEnd) {
    EndNote(note);
    return true;
  }
  bool isDone = false;
  if (note.IsPlayNote) {
    if (!note.IsView) ComeIntoView(note);
    if (isMultiTempo_ && note.Tick == 0) return false;
    if (IsAutoPlay && !IsPaused) UpdateAutoPlay(note, pass.now);
    auto at = JudgingMoment(note, pass.now);
    if (!note.IsJudged() && Timing.HasPassed(note, at.sec)) {
      SettlePassed(pass, note, at.tick);
      isDone = true;
    } else if (!pass.isSeeking) {
      PlaceNote(note, pass.now);
      RenderNoteBuffer.push_back(&note);
      isDone = JudgeByTouch(pass, note, at);
    }
  } else {
    isDone = note.TickEnd < pass.now.tick;
  }

  if (note.ObjectId == 1) StartAudio(note, pass.now.sec);

  if (note.IsLongEnd()) {
    constexpr float goneBy = 1.5f, outOfSight = 1.025f;  // 1: on the judgement line
    if (!note.IsJudged() && note.Pos01 > goneBy) {
      SettlePassed(pass, note, pass.now.tick);
      EndNote(note);
    } else if (note.IsJudged() && note.Pos01 > outOfSight) {
      EndNote(note);
    }
  } else if (isDone && !note.IsLongNote) {
    EndNote(note);
  }
  return true;
}

void IngameView::ComeIntoView(Note& note) {
  note.IsView = true;
  if (!note.IsLongNote) return;
  auto& start = *note.LongInfo->Start;
  if (&start != &note && start.IsView) return;
  start.IsView = true;
  LongNotes.push_back(note.LongInfo.get());
}

// What a touch does in this frame counts at the moment at which it was made.
IngameView::TouchMoment IngameView::JudgingMoment(const Note& note, const Moment& now) const {
  auto& lane = Tracks.TouchTrackInfo[size_t(note.ChannelId)];
  if (!lane.IsTouchedNow()) return {now.tick, now.sec};
  return {Context->SecToTick(lane.TouchSec), lane.TouchSec};
}

void IngameView::PlaceNote(Note& note, const Moment& now) {
  double top = double(now.tickReal) + ViewDuration;
  if (!isMultiTempo_) return Effects().UpdateNotePosition(note, top, ViewDuration, -1, -1, -1);
  auto* tempo = GetDynamicTempo(note.tempoId);
  Effects().UpdateNotePosition(note, top, ViewDuration, Tempo.beatPerMinute,
                               tempo ? tempo->BeatPerMinute : Tempo.beatPerMinute, Tempo.tempoId);
}

void IngameView::EndNote(Note& note) {
  note.End();
  if (note.Id == BeforePlayStartEventId) ++BeforePlayStartEventId;
}

// --- Long notes as a whole.

void IngameView::UpdateLongNotes(const NotePass& pass) {
  std::erase_if(LongNotes, [&](LongNoteInfo* whole) { return SettleLongNote(*whole, pass.now.tick); });
  if (pass.isSeeking) return;
  for (auto* whole : LongNotes)
    for (Note* point = whole->Start; point->IsView && point->LongNext; point = point->LongNext)
      Effects().RenderLongLine(*point, *point->LongNext, pass.now.beat01, whole->IsMiss);
}

// Once its last point has ended, all of them have. False: it isn't over.
bool IngameView::SettleLongNote(LongNoteInfo& whole, int32_t tick) {
  if (!whole.Last->IsEnd) return false;
  for (Note* point = whole.Start; point; point = point->LongNext) {
    if (!point->IsJudged()) {
      if (whole.IsMiss) {
        point->SetJudgement(JudgementCount, 0, JUDGEMENT::Miss, tick);
        if (RhythmPorts::RehearsalModeState()) ++RehearsalMissCount;
      } else {
        point->SetJudgement(JudgementCount, 0.1f, JUDGEMENT::Good, tick);
        ++LongExceptCount;
      }
      CountInRehearsal(point->Judge);
    }
    EndNote(*point);
  }
  return true;
}

// A long note that was held in the last frame.
void IngameView::ReleaseLongNote(LongNoteInfo*& held) {
  auto* whole = std::exchange(held, nullptr);
  if (!whole || !whole->Touch || !whole->Touch->IsOver()) return;
  whole->IsReleased = whole->IsReleasedEvenOnce = true;
  if (whole->Current) whole->Current = whole->Current->LongNext;
}

// --- Touches on notes.

bool IngameView::JudgeByTouch(NotePass& pass, Note& note, const TouchMoment& at) {
  if (note.Judge == JUDGEMENT::Miss || note.PosCali01 <= 0.7f) return false;
  if (note.IsLongMiddle()) {
    auto* current = note.LongInfo->Current;
    if (&note != current && (!current || &note != current->LongNext)) return false;
  }

  bool wasFirst = note.IsFirst;
  if (note.IsJudged()) {
    if (!note.IsLongCurrent()) return false;
    int32_t held = UpdateLongTouch(pass.deltaSec, *note.LongInfo);
    if (held >= 0) pass.isHolding = true;
    if (pass.isHolding && !LongL)
      LongL = note.LongInfo.get();
    else if (pass.isHolding && !LongR)
      LongR = note.LongInfo.get();
    if (held >= 1) ShowHit(pass, note, wasFirst);
    return false;
  }

  if (!UpdateNoteJudgement(at, note)) {
    if (!note.IsLongMiddle() && EnableNoteGuide) Effects().RenderNoteGuide(note);
    if (TouchTrackArea.contains(note.Pos2d)) BottomNotes.push_back(&note);
    return false;
  }
  if (note.Judge > JUDGEMENT::Miss) {
    if (note.IsLongNote) pass.isHolding = true;
    if (note.SpecialType == Note::SPECIAL_TYPE::CollectEvent) {
      Score->AddCollectNote();
      Effects().SetCollectCount(Score->CollectNoteCount());
    }
  }
  if (note.IsSpecial()) ++SpecialJudgementCount[size_t(note.SpecialType)][size_t(note.Judge)];
  ShowHit(pass, note, wasFirst);
  return true;
}

// A held long note goes on to hit, and shows that without earning more.
void IngameView::ShowHit(NotePass& pass, Note& note, bool wasFirst) {
  bool isShown = wasFirst || !note.IsLongNote || (!note.LongInfo->IsReleasedEvenOnce && !note.LongInfo->IsMissEvenOnce);
  if (!note.IsLongMiddle()) Effects().HideNoteGuide(note);
  if (wasFirst) {
    Score->AddScore(note, Life.CurrentRaveBonusRate);
    SetNoteJudgeInfoForServer(note);
    ComboCountMax = std::max(ComboCountMax, ++ComboCount);
    pass.isScoring = true;
  } else if (pass.isHolding && isShown) {
    Effects().SetComboCount(int32_t(note.Judge));
  }
  if (EnableRaveFx && Life.IsFever()) Effects().SetTopRaveBonus(std::max(Score->CurrentRaveBonus(), 1));

  if (isShown && EnableJudgement) Effects().RenderJudgement(note, ComboCount, wasFirst);
  if (wasFirst) {
    if (EnableCardBonus) Effects().RenderCardBonus(note, Score->CurrentCardBonus());
    if (EnableRaveAndGauge) CalcLifeAndFeverState(note.Judge);
  }
  if (note.Judge == JUDGEMENT::Miss) return;
  if (EnableCoolbomb) Effects().RenderCoolbomb(note, wasFirst);
  if (note.LongInfo) note.LongInfo->IsMiss = false;
}

bool IngameView::IsTouchedFor(const Note& note, const TrackInfo& lane, float sec) const {
  using enum TRACK_STATE;
  if (!note.IsLongNote) return lane.State == UseBegan;
  if (note.IsLongStart()) return lane.State == UseBegan || lane.State == UseMoved;
  if (note.LongInfo->IsMiss) return false;
  if (lane.IsHeld()) return true;
  if (!note.LongInfo->IsReleased) return lane.State == Lost;
  // Who lets go just before the end has held it.
  return lane.State == End && note.IsLongEnd() && note.SecCali - sec <= 0.75f * Timing.SEC_JUDGEMENT_FRONT_LONGEND;
}

bool IngameView::UpdateNoteJudgement(const TouchMoment& at, Note& note) {
  auto& lane = Tracks.TouchTrackInfo[size_t(note.ChannelId)];
  bool& hasJudged = Tracks.TouchTrackJudgement[size_t(note.ChannelId)];
  if (hasJudged || !IsTouchedFor(note, lane, at.sec)) return false;

  float rate = Timing.RateOf(note, at.sec);
  if ((note.IsItem() || note.IsBomb()) && rate < 0.1f) return false;

  // A held point takes over how well the one before was hit. Who has let go, or missed, gets a Good at most.
  constexpr float goodRate = 0.1f;
  bool isForced = false;
  if ((note.IsLongMiddle() || note.IsLongSlide) && rate > 0) {
    auto& whole = *note.LongInfo;
    if (lane.State == TRACK_STATE::End) {
      whole.IsReleased = whole.IsReleasedEvenOnce = true;
      rate = goodRate;
    } else {
      isForced = whole.IsMissEvenOnce || whole.IsReleasedEvenOnce;
      if (isForced)
        rate = goodRate;
      else if (note.LongPrev)
        rate = note.LongPrev->JudgeRate;
      whole.IsReleased = false;
    }
  }
  if (rate <= 0) return false;
  auto judge = isForced ? JUDGEMENT::Good : Timing.CheckJudgementByTiming(rate);
  if (judge == JUDGEMENT::Max) return false;

  if (note.LongInfo) note.LongInfo->Touch = lane.Touch;
  hasJudged = true;
  if (note.IsLongMiddle() && note.LongPrev) {
    if (isForced || !note.LongPrev->IsJudged()) {
      if (judge != JUDGEMENT::Good) rate = goodRate;
      judge = JUDGEMENT::Good;
    } else {
      judge = note.LongPrev->Judge;
    }
  }
  if (RhythmPorts::IsMusicBattle() && note.IsBomb()) {
    OnTouchedBomb(note, at.tick);
  } else {
    if (RhythmPorts::IsMusicBattle() && note.IsItem()) UseItem(note);
    note.SetJudgement(JudgementCount, rate, judge, at.tick);
  }
  if (RhythmPorts::IsMusicBattle()) RhythmPorts::BattleSetJudgementNote(note.Judge);
  CountInRehearsal(note.Judge);
  return true;
}

int32_t IngameView::UpdateLongTouch(float deltaSec, LongNoteInfo& whole) const {
  if (!Tracks.IsTouched()) return -1;
  whole.ComboDuration += deltaSec / ComboDivision;
  if (whole.ComboDuration <= 1) return 0;
  auto count = int32_t(whole.ComboDuration);
  whole.ComboDuration -= float(count);
  return count;
}

// --- Notes that nobody has touched.

void IngameView::SettlePassed(NotePass& pass, Note& note, int32_t tick) {
  if (note.IsItem() || note.IsBomb())
    OnPassedSpecial(note, tick);
  else
    OnMiss(note, tick, !pass.isSeeking);
  SetNoteJudgeInfoForServer(note);
  if (!pass.isSeeking) pass.isScoring = true;
}

void IngameView::OnMiss(Note& note, int32_t tick, bool isEffect) {
  bool wasMissed = note.LongInfo && note.LongInfo->IsMiss;
  note.SetJudgement(JudgementCount, 0, JUDGEMENT::Miss, tick);
  CountInRehearsal(JUDGEMENT::Miss);
  ComboCount = 0;
  ++RehearsalMissCount;
  if (!isEffect) return;
  Effects().HideNoteGuide(note);
  if (wasMissed) return;
  if (EnableRaveAndGauge) CalcLifeAndFeverState(JUDGEMENT::Miss);
  if (EnableMiss && EnableJudgement) Effects().RenderJudgement(note, 0, true);
  if (EnableMiss) Effects().PlayMissShake();
}

void IngameView::CountInRehearsal(JUDGEMENT judge) {
  if (RhythmPorts::RehearsalModeState() && RhythmPorts::SelectedRehearsalHUD() == 0)
    Effects().SetComboCount(int32_t(judge));
}

// For the battle: by whom and how far off its lane's middle it was hit.
void IngameView::SetNoteJudgeInfoForServer(Note& note) {
  if (!RhythmPorts::IsMusicBattle()) return;
  if (auto* touch = Tracks.TouchTrackInfo[size_t(note.ChannelId)].Touch) {
    note.PosX = float(touch->Pos.x);
    note.PosY = float(touch->Pos.y);
    note.Distance = float(std::abs(Effects().LaneCenter(note.ChannelId).x - touch->Pos.x));
    note.TouchID = touch->Id;
  }
  note.CardIndex = Cards.FrontIndex();
  note.SendMusicBattleNoteInfo();
}
