#include "rhythm/note_judging.h"

using JUDGEMENT = Note::JUDGEMENT;

void NoteWalk::Open(Shared<SeqSequencer> sequencer, Shared<NoteArray> notes, bool isMultiTempo) {
  constexpr size_t drawnAtOnce = 1024;
  sequencer_ = std::move(sequencer);
  notes_ = std::move(notes);
  isMultiTempo_ = isMultiTempo;
  if (isMultiTempo) tempos_.Open(*sequencer_->Context, *notes_);
  bottomNotes_.reserve(notes_->size());
  longNotes_.reserve(notes_->size() / 2);
  renderBuffer_.reserve(drawnAtOnce);
  Clear();
}

void NoteWalk::Close() {
  Clear();
  renderBuffer_.clear();
  tempos_.Clear();
  sequencer_ = nullptr;
  notes_ = nullptr;
}

void NoteWalk::Clear() {
  bottomNotes_.clear();
  longNotes_.clear();
  heldNotes_ = {};
  firstEventId_ = 0;
}

void NoteWalk::ForgetTouches() {
  for (auto* whole : longNotes_) whole->Touch = nullptr;
}

// --- The walk.

void NoteWalk::Update(const Frame& frame, PlayEffects& effects) {
  if (!sequencer_) return;
  auto& now = frame.now;
  auto& tempo = isMultiTempo_ ? *sequencer_->GetTempo(0) : *sequencer_->GetTempoContext(0);
  if (isMultiTempo_) tempos_.Refresh(tempo.tempoId);
  Pass pass{frame, effects, tempo, int32_t(tempo.tickPerSec * double(frame.secondsInSight))};
  bottomNotes_.clear();
  heldNotes_ = {};
  // Until a later tempo's notes are at the line, more or fewer ticks go by than in the present tempo.
  int32_t top =
      isMultiTempo_ ? sequencer_->Context->SecToTick(now.sec + frame.secondsInSight) : now.tick + pass.ticksInSight;
  if (sequencer_->ViewEvent(0, top, false, firstEventId_)) {
    renderBuffer_.clear();
    for (int32_t id : sequencer_->ViewEventList)
      if (!UpdateNote(pass, (*notes_)[size_t(id)])) break;
  }
  UpdateLongNotes(pass);
  for (auto note = renderBuffer_.rbegin(); note != renderBuffer_.rend(); ++note) effects.RenderNote(**note, now.beat01);

  if (frame.isSeeking || !frame.hasLongFlashes) return;
  auto laneOf = [](const LongNoteInfo* held) { return held && held->Touch ? held->Touch->ChannelId() : -1; };
  effects.RenderLongCoolbomb(pass.isHolding, laneOf(heldNotes_[0]), laneOf(heldNotes_[1]));
}

bool NoteWalk::UpdateNote(Pass& pass, Note& note) {
  auto& now = pass.frame.now;
  if (note.IsEnd) {
    End(note);
    return true;
  }
  bool isDone = false;
  if (note.IsPlayNote) {
    if (!note.IsView) ComeIntoView(note);
    if (isMultiTempo_ && note.Tick == 0) return false;
    if (pass.frame.isAutomatic) lanes_.TapByItself(note, now.tick, now.sec);
    auto at = MomentFor(note, now);
    if (!note.IsJudged() && Timing.HasPassed(note, at.sec)) {
      play_.OnPassed(note, at.tick, pass.frame.isSeeking);
      isDone = true;
    } else if (!pass.frame.isSeeking) {
      Place(pass, note);
      renderBuffer_.push_back(&note);
      isDone = Judge(pass, note, at);
    }
  } else {
    isDone = note.TickEnd < now.tick;
  }

  if (note.ObjectId == 1) play_.OnSong(note, now.sec);

  if (note.IsLongEnd()) {
    constexpr float goneBy = 1.5f, outOfSight = 1.025f;  // 1: on the judgement line
    if (!note.IsJudged() && note.Pos01 > goneBy) {
      play_.OnPassed(note, now.tick, pass.frame.isSeeking);
      End(note);
    } else if (note.IsJudged() && note.Pos01 > outOfSight) {
      End(note);
    }
  } else if (isDone && !note.IsLongNote) {
    End(note);
  }
  return true;
}

void NoteWalk::ComeIntoView(Note& note) {
  note.IsView = true;
  if (!note.IsLongNote) return;
  auto& start = *note.LongInfo->Start;
  if (&start != &note && start.IsView) return;
  start.IsView = true;
  longNotes_.push_back(note.LongInfo.get());
}

void NoteWalk::Place(const Pass& pass, Note& note) const {
  double top = double(pass.frame.now.tickReal) + pass.ticksInSight;
  if (!isMultiTempo_) return pass.effects.UpdateNotePosition(note, top, pass.ticksInSight, -1, -1, -1);
  auto* own = FindTempo(note.tempoId);
  double present = pass.tempo.beatPerMinute;
  pass.effects.UpdateNotePosition(note, top, pass.ticksInSight, present, own ? own->BeatPerMinute : present,
                                  pass.tempo.tempoId);
}

void NoteWalk::End(Note& note) {
  note.End();
  if (note.Id == firstEventId_) ++firstEventId_;
}

// What a touch does in this frame counts at the moment at which it was made.
NoteWalk::TouchMoment NoteWalk::MomentFor(const Note& note, const PlayMoment& now) const {
  auto& lane = lanes_.TouchTrackInfo[size_t(note.ChannelId)];
  if (lane.IsTouchedNow()) return {sequencer_->Context->SecToTick(lane.TouchSec), lane.TouchSec};
  // A frame may take longer than a point can be hit: who holds on has held that, too.
  bool isHeld = lane.State == TRACK_STATE::Use && note.IsLongMiddle() && !note.LongInfo->IsMiss && IsInTurn(note);
  if (isHeld && Timing.HasPassed(note, now.sec)) return {note.TickCali, note.SecCali};
  return {now.tick, now.sec};
}

bool NoteWalk::IsInTurn(const Note& point) {
  auto* current = point.LongInfo->Current;
  return current && (&point == current || &point == current->LongNext);
}

// --- Touches.

bool NoteWalk::Judge(Pass& pass, Note& note, const TouchMoment& at) {
  if (note.Judge == JUDGEMENT::Miss || note.PosCali01 <= 0.7f) return false;
  if (note.IsLongMiddle() && !IsInTurn(note)) return false;
  if (note.IsJudged()) {
    if (note.IsLongCurrent()) Hold(pass, note);
    return false;
  }
  if (Touch(note, at)) {
    if (note.IsLongNote && note.Judge > JUDGEMENT::Miss) {
      pass.isHolding = true;
      Keep(*note.LongInfo);
    }
    return true;
  }
  if (!note.IsLongMiddle() && pass.frame.hasGuides) pass.effects.RenderNoteGuide(note);
  if (TouchArea.contains(note.Pos2d)) bottomNotes_.push_back(&note);
  return false;
}

bool NoteWalk::IsTouched(const Note& note, const TrackInfo& lane, float sec) const {
  using enum TRACK_STATE;
  if (!note.IsLongNote) return lane.State == UseBegan;
  if (note.IsLongStart()) return lane.State == UseBegan || lane.State == UseMoved;
  if (note.LongInfo->IsMiss) return false;
  if (lane.IsHeld()) return true;
  if (!note.LongInfo->IsReleased) return lane.State == Lost;
  // Who lets go just before the end has held it.
  return lane.State == End && note.IsLongEnd() && note.SecCali - sec <= 0.75f * Timing.SEC_JUDGEMENT_FRONT_LONGEND;
}

bool NoteWalk::Touch(Note& note, const TouchMoment& at) {
  auto& lane = lanes_.TouchTrackInfo[size_t(note.ChannelId)];
  bool& hasJudged = lanes_.TouchTrackJudgement[size_t(note.ChannelId)];
  if (hasJudged || !IsTouched(note, lane, at.sec)) return false;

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
  play_.OnHit(note, rate, judge, at.tick);
  return true;
}

void NoteWalk::Keep(LongNoteInfo& whole) {
  if (std::ranges::find(heldNotes_, &whole) != heldNotes_.end()) return;
  auto free = std::ranges::find(heldNotes_, nullptr);
  if (free != heldNotes_.end()) *free = &whole;
}

// The point that the player has reached. Each sixth of a beat it hits again, as long as any lane is held.
void NoteWalk::Hold(Pass& pass, Note& note) {
  auto& whole = *note.LongInfo;
  if (!whole.Touch) whole.Touch = lanes_.TouchTrackInfo[size_t(note.ChannelId)].Touch;
  bool isHeld = lanes_.IsTouched();
  if (isHeld) pass.isHolding = true;
  if (pass.isHolding) Keep(whole);
  if (!isHeld) return;
  whole.ComboDuration += pass.frame.deltaSec / float(pass.tempo.secPerBeat / 6);
  if (whole.ComboDuration <= 1) return;
  whole.ComboDuration -= std::floor(whole.ComboDuration);
  play_.OnHeld(note);
}

// --- Long notes as a whole.

void NoteWalk::ReleaseLongNotes() {
  for (auto* whole : std::exchange(heldNotes_, {})) {
    if (!whole || !whole->Touch || !whole->Touch->IsOver()) continue;
    whole->IsReleased = whole->IsReleasedEvenOnce = true;
    if (whole->Current) whole->Current = whole->Current->LongNext;
  }
}

void NoteWalk::UpdateLongNotes(const Pass& pass) {
  std::erase_if(longNotes_, [&](LongNoteInfo* whole) { return Settle(*whole, pass.frame.now.tick); });
  if (pass.frame.isSeeking) return;
  for (auto* whole : longNotes_)
    for (Note* point = whole->Start; point->IsView && point->LongNext; point = point->LongNext)
      pass.effects.RenderLongLine(*point, *point->LongNext, pass.frame.now.beat01, whole->IsMiss);
}

// Once its last point has ended, all of them have.
bool NoteWalk::Settle(LongNoteInfo& whole, int32_t tick) {
  if (!whole.Last->IsEnd) return false;
  for (Note* point = whole.Start; point; point = point->LongNext) {
    if (!point->IsJudged()) play_.OnLeftOver(*point, tick);
    End(*point);
  }
  return true;
}
