/*
 * Turns the fingers reported in a frame into lane states by which notes can be judged. Refresh
 * matches reports with pooled touches and dates them in the play's seconds, Aim picks the lane
 * that a touch means, and Move writes the outcome into TouchTrackInfo. Lanes keep raw pointers to
 * touches, so a touch first gets a frame as Ended or Cancelled, in which LetGo clears them, before
 * Refresh removes it. The automatic play skips reports and aiming and hands its own touches to
 * Move.
 */
#include "rhythm/rules/lanes.h"

#include "rhythm/long_note.h"
#include "rhythm/rules/timing.h"

// ---

void IngameTouch::SetAutoAim(int32_t lane, float distance, const Note* note) {
  AutoAimChannelId = lane;
  AutoAimDistance = distance;
  AutoAimNote = note;
}

// Id, Lane, Phase, Pos and Sec stay as they were; Refresh sets them right after. An
// OriginChannelId of -1 also marks one of ownHands_ as free.
void IngameTouch::Reset() {
  ClearAutoAim();
  OriginChannelId = OldChannelId = -1;
  IsNew = true;
  IsWaiting = false;
}

void TrackInfo::Clear() {
  if (State != TRACK_STATE::None) State = TRACK_STATE::Idle;
  Touch = nullptr;
}

// --- The lanes of a key mode.

Lanes::Lanes() : Touches(touchCount, touchCount, [](auto&) { return std::make_shared<IngameTouch>(); }) {}

// A chart type that is neither 13K nor 7K counts as 4K.
Lanes::MODE Lanes::ModeOf(int32_t chartType) {
  if (chartType == int32_t(MODE::_13K)) return MODE::_13K;
  return chartType == int32_t(MODE::_7K) ? MODE::_7K : MODE::_4K;
}

// All modes share the 13 lane numbers: a stride of 4 uses 0, 4, 8 and 12, a stride of 2 the seven
// even ones.
int32_t Lanes::StrideOf(MODE mode) {
  if (mode == MODE::_13K) return 1;
  return mode == MODE::_7K ? 2 : 4;
}

bool Lanes::IsLaneOf(int32_t chartType, int32_t channel) {
  return channel >= 0 && channel < laneCount && channel % StrideOf(ModeOf(chartType)) == 0;
}

void Lanes::Open(MODE mode) {
  Clear();
  Mode = mode;
  TouchTrackStride = StrideOf(mode);
  for (int32_t lane = 0; lane < laneCount; lane += TouchTrackStride)
    TouchTrackInfo[size_t(lane)].State = TRACK_STATE::Idle;
}

void Lanes::Place(Places places) { places_ = std::move(places); }

void Lanes::Clear() {
  TouchTrackInfo.fill({});
  TouchTrackJudgement.fill(false);
  Touches.Clear();
}

void Lanes::Rest(bool isPlaying) {
  TouchTrackJudgement.fill(false);
  for (auto& lane : TouchTrackInfo) {
    // Lost and End last until the next Rest. A lane lost here because the clock stands still
    // becomes idle in the Rest after it.
    if (lane.State == TRACK_STATE::Lost || lane.State == TRACK_STATE::End)
      lane.State = TRACK_STATE::Idle;
    else if (!isPlaying && lane.IsHeld())
      lane.State = TRACK_STATE::Lost;
  }
  if (isPlaying) return;
  // These pointers lead into the pool, so they go together with its touches.
  for (auto& lane : TouchTrackInfo) lane.Touch = nullptr;
  Touches.Clear();
  hasRested_ = true;
}

// Fingers stay down but hold nothing: Move finds their old lane not held and, as a rule, gives
// them none until they press again.
void Lanes::LoseAll() {
  TouchTrackJudgement.fill(false);
  for (auto& lane : TouchTrackInfo)
    if (lane.State != TRACK_STATE::None) lane.State = TRACK_STATE::Lost;
}

bool Lanes::IsTouched() const {
  return std::ranges::any_of(Touches, [this](auto& touch) {
    int32_t lane = touch->ChannelId();
    return lane != -1 && TouchTrackInfo[size_t(lane)].IsHeld();
  });
}

// --- The fingers.

IngameTouch* Lanes::Find(int32_t id) {
  for (int32_t i = Touches.Count(); i-- > 0;)  // the latest: a device uses the number of a lifted finger again
    if (Touches[i]->Id == id) return Touches[i].get();
  return nullptr;
}

bool Lanes::HasNewLane(const IngameTouch& touch, Vec2 pos) const {
  int32_t lane = LaneUnder(pos);
  return lane != -1 && lane != touch.OriginChannelId;
}

void Lanes::Refresh(std::span<const Finger> fingers, float sec, float secPrev, int64_t nowUs) {
  bool wasThere = std::exchange(hasRested_, false);
  // A waiting touch is spared even if its finger is gone, because its press has yet to happen.
  for (auto& touch : Touches) touch->EraseMask = !touch->IsWaiting;
  for (auto& finger : fingers) {
    IngameTouch* touch = finger.phase == TouchPhase::Began ? nullptr : Find(finger.id);
    // The report is passed over, so the touch keeps Began and the second of its press.
    if (touch && touch->IsWaiting) continue;
    if (!touch) {
      bool isOver = finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Cancelled;
      // A finger that is already up, or one too many for the pool, gets no touch.
      if (isOver || !Touches.IsAvailablePool()) continue;
      touch = Touches.Alloc().get();
      touch->Reset();
      touch->Id = finger.id;
      touch->Lane = finger.lane;
      // An unknown finger counts as a press, whatever its phase, unless the touches were dropped
      // by a Rest with the clock standing still; then it keeps the reported phase.
      touch->Phase = wasThere ? finger.phase : TouchPhase::Began;
    } else if (finger.phase == TouchPhase::Ended && finger.lane == -1 && HasNewLane(*touch, finger.pos)) {
      touch->Phase = TouchPhase::Moved;  // a slide that ends at once: it lifts in the next frame
    } else {
      touch->Phase = finger.phase;
    }
    touch->Pos = finger.pos;
    touch->EraseMask = false;
    auto age = float(double(nowUs - finger.timeUs) / 1e6);
    // At second 10, a report 8 ms old gives 9.992, but nothing before the last frame's second. The
    // inner min keeps the bounds in order if the clock has gone back, as std::clamp requires.
    touch->Sec = finger.phase == TouchPhase::Stationary ? sec : std::clamp(sec - age, std::min(secPrev, sec), sec);
  }
  // Going backwards, a removal doesn't disturb the places still to be visited.
  for (int32_t i = Touches.Count(); i-- > 0;) {
    auto& touch = *Touches[i];
    if (!touch.EraseMask) continue;
    // A touch that was over has had its last frame. Another that is no longer reported is
    // cancelled first, so that Update can free its lanes.
    if (touch.IsOver()) {
      Touches.RemoveAt(i);
    } else {
      touch.Phase = TouchPhase::Cancelled;
      touch.Sec = sec;
    }
  }
}

// The index counts the mode's own lanes: with a stride of 2, the fourth rectangle is lane 6. The
// sides come second, so a lane wins where they overlap.
int32_t Lanes::LaneUnder(Vec2 pos) const {
  for (size_t i = 0; i < places_.lanes.size(); ++i)
    if (places_.lanes[i].contains(pos)) return int32_t(i) * TouchTrackStride;
  for (size_t i = 0; i < places_.sides.size(); ++i)
    if (places_.sides[i].contains(pos)) return i == 0 ? 0 : laneCount - 1;
  return -1;
}

namespace {

float DistanceOf(const IngameTouch& touch, const Note& note) { return float(length(touch.Pos - note.Pos2d)); }

bool MayAimAt(const IngameTouch& touch, const Note& note, float sec, const JudgementTiming& timing) {
  if (note.IsJudged() || !note.TouchRect2d.contains(touch.Pos)) return false;
  if (touch.Lane != -1 && touch.Lane != note.ChannelId) return false;
  // A press may aim at anything but the middle of a long note, and a finger already down at
  // nothing else.
  if (touch.Phase == TouchPhase::Began) return !note.IsLongMiddle();
  if (!note.IsLongMiddle()) return false;
  auto& whole = *note.LongInfo;
  if (whole.IsMiss || !whole.Current || whole.Touch != &touch) return false;
  // Besides the current middle, the next one counts as soon as the timing gives it a rate above 0,
  // and only for the finger that holds the long note.
  return &note == whole.Current || (&note == whole.Current->LongNext && timing.GetRateLong(sec, note.SecCali) > 0);
}

bool IsBetterAim(const IngameTouch& touch, const Note& note, float distance) {
  if (!touch.IsAlreadyAutoAim() || !touch.AutoAimNote) return true;
  auto& aimed = *touch.AutoAimNote;
  if (aimed.IsEnd || aimed.IsJudged()) return true;
  // A press takes a note with a greater Pos01 at whatever distance; otherwise the nearer one wins.
  if (touch.Phase == TouchPhase::Began && aimed.Pos01 < note.Pos01) return true;
  return touch.AutoAimDistance > distance;
}

}  // namespace

bool Lanes::Aim(IngameTouch& touch, float sec, std::span<Note* const> bottomNotes,
                const JudgementTiming& timing) const {
  // Must come before the aim changes: Move compares this lane with the new one to see what was
  // left.
  touch.OldChannelId = touch.ChannelId();
  if (!places_.area.contains(touch.Pos)) {
    touch.ClearAutoAim();
    touch.OriginChannelId = -1;
    return false;
  }
  // The finger or the note may have moved, so the old distance would make the comparison with
  // other notes wrong.
  if (touch.AutoAimNote) touch.AutoAimDistance = DistanceOf(touch, *touch.AutoAimNote);
  bool isAimed = false;
  for (const Note* note : touch.IsOver() ? std::span<Note* const>() : bottomNotes) {
    if (!MayAimAt(touch, *note, sec, timing)) continue;
    float distance = DistanceOf(touch, *note);
    if (note == touch.AutoAimNote) {
      isAimed = true;
    } else if (IsBetterAim(touch, *note, distance)) {
      touch.SetAutoAim(note->ChannelId, distance, note);
      isAimed = true;
    }
  }
  int32_t under = touch.Lane != -1 ? touch.Lane : LaneUnder(touch.Pos);
  // An aim outlives its note while the finger stays over the same lane. A finger over lane 8 that
  // aims at 4 keeps 4 until something other than 8 is under it, so the lane isn't lost between two
  // notes.
  if (!touch.IsAlreadyAutoAim() || under != touch.OriginChannelId) {
    if (!isAimed) touch.ClearAutoAim();
    touch.OriginChannelId = under;
  }
  return isAimed || under != -1;
}

bool Lanes::IsPressedByOther(const IngameTouch& touch) const {
  if (touch.Phase != TouchPhase::Began || touch.ChannelId() == -1) return false;
  auto& lane = TouchTrackInfo[size_t(touch.ChannelId())];
  return lane.State == TRACK_STATE::UseBegan && lane.Touch != &touch;
}

bool Lanes::Update(IngameTouch& touch, float sec, std::span<Note* const> bottomNotes, const JudgementTiming& timing) {
  bool isOnLanes = Aim(touch, sec, bottomNotes, timing);
  // Two presses in one lane and frame would overwrite each other's state. The second keeps its
  // phase Began and no lane, so the next frame treats it as a fresh press.
  touch.IsWaiting = IsPressedByOther(touch);
  if (touch.IsWaiting) {
    touch.ClearAutoAim();
    touch.OriginChannelId = -1;
  } else if (isOnLanes || touch.IsOver()) {
    Move(touch);
  } else {  // what it holds it holds until it lifts
    // UseBegan and UseMoved become Use, so the lane no longer counts as touched in this frame.
    for (auto& lane : TouchTrackInfo)
      if (lane.Touch == &touch) lane.State = TRACK_STATE::Use;
  }
  touch.IsNew = false;
  return isOnLanes;
}

// Takes the new lane first, then gives up the old one. A slide from lane 4 to 8 makes 8 UseMoved
// and 4 Lost; staying there makes 8 Use in the next frame.
void Lanes::Move(IngameTouch& touch) {
  if (touch.IsOver()) return LetGo(touch);
  int32_t lane = touch.ChannelId(), old = touch.OldChannelId;
  auto take = [&](TRACK_STATE state) { TouchTrackInfo[size_t(lane)] = {state, &touch, touch.Sec}; };
  if (lane != -1) {
    bool isSame = lane == old;
    bool wasHeld = old != -1 && TouchTrackInfo[size_t(old)].IsHeld();
    if (touch.Phase == TouchPhase::Began)
      take(TRACK_STATE::UseBegan);
    else if (touch.IsNew)  // it was there when the clock went on
      take(TRACK_STATE::Use);
    else if (wasHeld || TouchTrackInfo[size_t(lane)].State == TRACK_STATE::Use)
      take(isSame ? TRACK_STATE::Use : TRACK_STATE::UseMoved);
  }
  if (old == -1 || old == lane) return;
  auto& left = TouchTrackInfo[size_t(old)];
  bool isOthers = left.Touch && left.Touch != &touch;
  // Another finger may have taken the old lane, or lifted from it, in this frame; its state must
  // stay for judging.
  if (isOthers || left.State == TRACK_STATE::End) return;
  left.State = TRACK_STATE::Lost;
  left.Touch = nullptr;
}

// Searches by pointer and not by ChannelId(), since the aim may have changed in the touch's last
// frame.
void Lanes::LetGo(const IngameTouch& touch) {
  for (auto& lane : TouchTrackInfo)
    if (lane.Touch == &touch) lane = {TRACK_STATE::End, nullptr, touch.Sec};
}

// --- The automatic play.

void Lanes::TapByItself(const Note& note, int32_t tick, float sec) {
  if (note.IsJudged() || tick < note.Tick) return;
  auto hand = std::ranges::find(ownHands_, -1, &IngameTouch::OriginChannelId);
  // With both hands busy the note stays unjudged, and a later call can still tap it.
  if (hand == ownHands_.end()) return;
  hand->Phase = TouchPhase::Began;
  hand->OriginChannelId = note.ChannelId;
  hand->Pos = note.Pos2d;
  hand->Sec = sec;
  // OldChannelId is -1 for a free hand, so Move takes the note's lane and leaves no other.
  Move(*hand);
}

void Lanes::LiftByItself() {
  for (auto& hand : ownHands_) {
    // Lanes that a hand holds become End; for an idle hand Move changes nothing.
    hand.Phase = TouchPhase::Ended;
    Move(hand);
    hand.Reset();
  }
}
