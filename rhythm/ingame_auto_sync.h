#pragma once
#include "rhythm/ingame_overlay.h"
#include "rhythm/rules/sync_offset.h"
#include "widgets/displays/ui_number.h"

class SyncNote;

// Measures by how much the player taps early or late, on a chart of eight taps. Each tap has a marker, which stops
// where it was hit. The player then plays again with the measured offset, or leaves without one.
class IngameAutoSync : public IngameOverlay {
 public:
  enum class STATE : int32_t {
    Step0_Initial,
    Step1_CheckYourRhythm,
    Step1_CheckYourRhythmReady,
    Step2_DefaultPlay,
    Step3_Wait,
    Step3_WaitFinally,
    Step4_1_Nice,
    Step4_2_Bad,
    Step6_SyncPlay,
    Step7_SyncWait,
    Step8_Great
  };
  STATE State = STATE::Step0_Initial;
  float TotalSyncSec = 0;  // what the taps come to
  bool IsAutoSyncSucceed = false;

  // --- The buttons, and the Back key.
  void OnTouchToStart();
  void OnReplayAndSyncApply();
  void OnReset();
  void OnNext();
  void OnBack();

  // --- What the layout binds.
  Ref<Object> Step1, Step3, Step4_1, Step4_2, Step8;
  WidgetUICache Step1Touch, Step1TouchText;
  Ref<BoxCollider> Step4_2SkipBoxCollider, Step8BoxCollider;
  WidgetUICache TotalSync;
  Ref<UINumber> TotalSyncPos, TotalSyncNeg;  // whole seconds with the sign, and hundredths
  std::vector<Ref<SyncNote>> SyncNotes;
  float SyncStart = 0, SyncCenter = 0;  // heights of a marker: where it comes from, and of a tap on time

  void whenCreated() override;
  FIELDS(IngameAutoSync, IngameOverlay, OnTouchToStart, OnReplayAndSyncApply, OnReset, OnNext, Step1, Step3, Step4_1,
         Step4_2, Step8, Step1Touch, Step1TouchText, Step4_2SkipBoxCollider, Step8BoxCollider, TotalSync, TotalSyncPos,
         TotalSyncNeg, SyncNotes, SyncStart, SyncCenter)

 protected:
  void Begin(IngameView&) override;
  void Update(IngameView&) override;

 private:
  double waitsUntil_ = 0;
  bool IsTutorialNotRequestLeague = true;  // the play scene hears of the end once

  void SetState(STATE);
  void ShowStep();
  void UpdatePlay(IngameView&, STATE next);
  void Track(const IngameView&, const Note&, SyncNote&);
  bool Gather();  // true: all markers have arrived
  void ShowResult();
  void TellTutorial();
  void ClearSyncNotes();
  static void Apply(float calibration);
};

// The marker of one tap.
class SyncNote : public Component {
 public:
  enum class Look { None, Moving, Stopped, Checked };
  void Show(Look);
  Look Shown() const { return look_; }
  void SetHeight(double);
  double Height() const { return object()->localPosition().y; }

  void PlayTimingAppear(float sec);
  void PlayTimingDisappear();
  TapTiming Timing;  // of its tap; an invalid one keeps the seconds of the run before

  // --- What the layout binds.
  Ref<Object> Note, Stop, Check;
  WidgetUICache TimingLabel;
  Shared<Clip> TimingAppear, TimingDisappear;
  Ref<UINumber> TimingPos, TimingNeg;

  FIELDS(SyncNote, Component, Note, Stop, Check, TimingLabel, TimingAppear, TimingDisappear, TimingPos, TimingNeg)

 private:
  Look look_ = Look::None;
  bool isTimingShown_ = false;
};

// Brings the overlay from a scene of its own into that of the play.
class IngameLoadingAsyncAutoSyncObj : public Component {
 public:
  Ref<IngameAutoSync> Obj;
  void whenCreated() override;
  FIELDS(IngameLoadingAsyncAutoSyncObj, Component, Obj)
};
