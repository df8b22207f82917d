#pragma once
#include "foundation/collections/pools.h"
#include "rhythm/note.h"

struct JudgementTiming;

// What the device or the keyboard reports of one finger in this frame.
struct Finger {
  int32_t id = 0;
  Vec2 pos;  // among the widgets of the play
  TouchPhase phase = TouchPhase::Began;
  int64_t timeUs = 0;  // when it did that
  int32_t lane = -1;   // of a key: it plays no other
};

// One finger on the play screen.
struct IngameTouch {
  Vec2 Pos;
  int32_t Id = 0;
  TouchPhase Phase = TouchPhase::Began;
  float Sec = 0;      // of the play, at which it did what Phase says
  int32_t Lane = -1;  // of a key

  int32_t OriginChannelId = -1;  // the lane under it
  int32_t OldChannelId = -1;     // ChannelId() at the start of this frame
  int32_t AutoAimChannelId = -1;
  float AutoAimDistance = 1e9f;
  const Note* AutoAimNote = nullptr;
  bool IsNew = true;       // until its first frame is done
  bool IsWaiting = false;  // another press has its lane in this frame: it begins in the next one, at its own second
  bool EraseMask = false;  // the device no longer reports it

  int32_t ChannelId() const { return AutoAimChannelId != -1 ? AutoAimChannelId : OriginChannelId; }  // -1: none
  bool IsAlreadyAutoAim() const { return AutoAimChannelId != -1; }
  bool IsChannelMoved() const { return ChannelId() != OriginChannelId; }
  bool IsOver() const { return Phase == TouchPhase::Ended || Phase == TouchPhase::Cancelled; }
  void SetAutoAim(int32_t lane, float distance, const Note*);
  void ClearAutoAim() { SetAutoAim(-1, 1e9f, nullptr); }
  void Reset();
};

enum class TRACK_STATE : int32_t { None = -1, Idle, UseBegan, UseMoved, Use, Lost, End, UseOnetime };

// One lane. None: this key mode hasn't got it.
struct TrackInfo {
  TRACK_STATE State = TRACK_STATE::None;
  IngameTouch* Touch = nullptr;  // that holds it
  float TouchSec = 0;            // of the play, at which a touch began, came, or lifted here in this frame

  bool IsHeld() const {
    return State == TRACK_STATE::UseBegan || State == TRACK_STATE::UseMoved || State == TRACK_STATE::Use;
  }
  bool IsTouchedNow() const {  // so its notes are judged at TouchSec, not at the frame's second
    return State == TRACK_STATE::UseBegan || State == TRACK_STATE::UseMoved || State == TRACK_STATE::End;
  }
  void Clear();
};

// The 13 lanes and the fingers on them. A frame goes: Rest, Refresh, and Update for each touch.
class Lanes {
 public:
  enum class MODE : int32_t { _4K = 104, _7K = 107, _13K = 113 };
  static constexpr int32_t laneCount = 13, touchCount = 16;

  struct Places {
    Rect area;                // touches outside are off the lanes
    std::vector<Rect> lanes;  // one for each lane of the key mode
    std::vector<Rect> sides;  // these count as the outermost lanes
  };

  Lanes();
  static MODE ModeOf(int32_t chartType);
  static int32_t StrideOf(MODE);                             // from one lane of the mode to the next
  static bool IsLaneOf(int32_t chartType, int32_t channel);  // false for events that are no notes

  void Open(MODE);     // its lanes are idle, the others don't exist
  void Place(Places);  // where they are
  void Clear();        // no lane exists, nobody touches

  // What the last frame has left behind is over. While the clock stands still, held lanes are let go; the fingers that
  // are down when it goes on hold theirs again, without a press.
  void Rest(bool isPlaying);
  // Brings the touches up to date. `sec` is the play's second at `nowUs`, `secPrev` that of the last frame.
  void Refresh(std::span<const Finger>, float sec, float secPrev, int64_t nowUs);
  // Finds the lane that a touch means: that of a note near it, else the one under it. Then changes the lanes that it
  // takes, holds or leaves. False: it is off the lanes.
  bool Update(IngameTouch&, float sec, std::span<Note* const> bottomNotes, const JudgementTiming&);
  void Move(IngameTouch&);  // the latter alone
  void LoseAll();

  // The game plays by itself: one of two hands taps a note that has come to the line, and both lift in the next frame.
  void TapByItself(const Note&, int32_t tick, float sec);
  void LiftByItself();

  bool IsTouched() const;  // some finger is on a lane that it holds

  FixedPool<Shared<IngameTouch>> Touches;
  std::array<TrackInfo, laneCount> TouchTrackInfo;
  std::array<bool, laneCount> TouchTrackJudgement{};  // the lane has judged a note in this frame: it judges no other
  MODE Mode = MODE::_4K;
  int32_t TouchTrackStride = 4;

 private:
  Places places_;
  std::array<IngameTouch, 2> ownHands_;
  bool hasRested_ = false;
  bool Aim(IngameTouch&, float sec, std::span<Note* const> bottomNotes, const JudgementTiming&) const;
  bool IsPressedByOther(const IngameTouch&) const;  // in this frame, where this one would press
  void LetGo(const IngameTouch&);
  int32_t LaneUnder(Vec2) const;
  bool HasNewLane(const IngameTouch&, Vec2) const;
  IngameTouch* Find(int32_t id);
};
