#pragma once
#include "rhythm/ingame_overlay.h"

// The first lesson: instructions that come and go at fixed places of the song. It ends with the song, or earlier when
// the player skips it.
class IngameTutorial : public IngameOverlay {
 public:
  enum class STATE : int32_t {
    Step1_Wait,
    Step2_1_TouchNote,
    Step2_2_TouchNoteEnd,
    Step3_1_TouchLongNote,
    Step3_2_TouchLongNoteEnd,
    Step4_1_TouchLongNote2,
    Step4_2_TouchLongNote2End,
    Step5_1_NicePlay,
    Step5_2_NicePlayEnd,
    Step6_Congratulations
  };
  STATE State = STATE::Step1_Wait;

  // --- The buttons.
  void OnSkipClick();
  void OnEnd();

  // --- What the layout binds.
  Ref<Object> Step2, Step3, Step4, Step5, Step6;
  Ref<Object> Skip;
  WidgetUICache PopupPauseContinue;  // counts down to the play

  void whenCreated() override;
  FIELDS(IngameTutorial, IngameOverlay, OnSkipClick, OnEnd, Step2, Step3, Step4, Step5, Step6, Skip, PopupPauseContinue)

 protected:
  void Begin(IngameView&) override;
  void Update(IngameView&) override;

 private:
  bool isSkipping_ = false;  // from the question to its answer, and until the play goes on
  bool endOn = false;

  void SetState(STATE);
  float NextMeasure() const;  // at which the state ends
  Task AskToSkip();
};

// Brings the overlay from a scene of its own into that of the play.
class IngameLoadingAsyncTutorialObj : public Component {
 public:
  Ref<IngameTutorial> Obj;
  void whenCreated() override;
  FIELDS(IngameLoadingAsyncTutorialObj, Component, Obj)
};
