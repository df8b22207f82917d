#include "stage/tutorial_control.h"

#include "app/ports/stage.h"
#include "rhythm/ports.h"
#include "stage/preference.h"
#include "wallet/user_control.h"

namespace {

constexpr DeviceNumber lessonDone{"INGAME_TUTORIAL_DONE"};

const bool isFilled = [] {
  Ports::TutorialControl_Step = [] { return int32_t(TutorialControl::Step()); };
  RhythmPorts::InGameTutorialDone = [] { TutorialControl::SetInGameTutorialDone(true); };
  return true;
}();

}  // namespace

void TutorialControl::Open() {}
void TutorialControl::Close() {}

TutorialStep TutorialControl::Step() { return UserControl::TutorialStepValue(); }
void TutorialControl::SetStep(TutorialStep step) { UserControl::SetTutorialStepValue(step); }

bool TutorialControl::InGameTutorialDone() { return lessonDone() == 1; }
void TutorialControl::SetInGameTutorialDone(bool isDone) { lessonDone.Set(isDone); }
