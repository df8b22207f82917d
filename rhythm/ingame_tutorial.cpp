#include "rhythm/ingame_tutorial.h"

#include "app/overlays/fade.h"
#include "app/overlays/wait.h"
#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "foundation/log.h"
#include "net/key_vault.h"
#include "rhythm/ports.h"
#include "rhythm/rules/lesson.h"
#include "ui/screen/two_d_system.h"
#include "widgets/ui_camera.h"

COMPONENT(IngameTutorial)
COMPONENT(IngameLoadingAsyncTutorialObj)

using enum IngameTutorial::STATE;

void IngameTutorial::whenCreated() {
  Super::whenCreated();
  for (auto& step : {Step2, Step3, Step4, Step5, Step6}) step->setActive(false);
  PopupPauseContinue.Rebuild(false);
}

void IngameTutorial::Begin(IngameView& view) {
  SetState(Step1_Wait);
  if (Fade::IsActive()) Fade::In(Color(0, 0, 0), 1, {}, Fade::OverPopups);
  view.GameFireRun();
}

// --- The instructions

void IngameTutorial::SetState(STATE state) {
  State = state;
  Step2->setActive(state == Step2_1_TouchNote);
  Step3->setActive(state == Step3_1_TouchLongNote);
  Step4->setActive(state == Step4_1_TouchLongNote2);
  Step5->setActive(state == Step5_1_NicePlay);
  Step6->setActive(state == Step6_Congratulations);
  Skip->setActive(state != Step6_Congratulations);
  // Nobody skips what is being explained.
  bool isExplaining = Step2->activeSelf() || Step3->activeSelf() || Step4->activeSelf() || Step5->activeSelf();
  UICamera::EnableProcessTouch = state != Step1_Wait && !isExplaining;
  if (state == Step6_Congratulations) RhythmPorts::InGameTutorialDone();
}

void IngameTutorial::Update(IngameView& view) {
  if (State == Step6_Congratulations || !view.Sequencer) return;
  bool isOver = view.Sequencer->IsEnd();
  if (State != Step5_2_NicePlayEnd) {
    if (isOver || NextMeasure() <= view.Sequencer->Measure() + 1) SetState(STATE(int32_t(State) + 1));
  } else if (isOver) {
    view.Stop();
    SetState(Step6_Congratulations);
  }
}

float IngameTutorial::NextMeasure() const {
  using Data = KeyVault::InGameTutorialData;
  constexpr std::string Data::* places[] = {&Data::step2Start, &Data::step2End, &Data::step3Start, &Data::step3End,
                                            &Data::step4Start, &Data::step4End, &Data::step5Start, &Data::step5End};
  auto& place = KeyVault::InGameTutorialInfo().*places[int32_t(State)];
  auto measure = MeasureOf(place);
  if (!measure) DebugX::LogError("the tutorial can't begin or end a step at \"{0}\"", place);
  return measure.value_or(0);
}

// --- The buttons

void IngameTutorial::OnEnd() {
  auto view = IngameView::Instance;
  if (!view || std::exchange(endOn, true)) return;
  view->PlaySfx(IngameView::INGAME_SFX::SELECT);
  Leave(IngameView::EVENT::DeprecatedInterface_ClearTutorial);
}

void IngameTutorial::OnSkipClick() {
  if (!isSkipping_ && IngameView::Instance) startTask(AskToSkip());
}

Task IngameTutorial::AskToSkip() {
  isSkipping_ = true;
  IngameView::Instance->Pause();
  auto camera = _2DSystem::Camera();  // draws popups; the play does without
  if (camera) camera->setEnabled(true);
  bool isOk = co_await answered<bool>([](auto done) {
    auto question = std::make_shared<PopupParams>();
    question->title = LocaleControl::GetString(200120000);
    question->message = LocaleControl::GetString(200120004);
    question->btnOkText = "OK";
    question->btnCancelText = "Cancel";
    question->foremost = question->useBlind = true;
    question->hideScene = false;
    ViewControl::OpenNoticePopup(question, done);
  });
  if (camera) camera->setEnabled(false);
  if (isOk) {
    SetState(Step6_Congratulations);
  } else {
    if (auto view = IngameView::Instance) view->PlaySfx(IngameView::INGAME_SFX::RESUMEBEEP);
    PopupPauseContinue.AnimationPlayAndShow(true, true);
    co_await answered<>([](auto done) { Wait::Active(3, true, done); });
    PopupPauseContinue.Show(false);
    if (auto view = IngameView::Instance) view->Resume();
  }
  isSkipping_ = false;
}

void IngameLoadingAsyncTutorialObj::whenCreated() {
  Super::whenCreated();
  object()->keepAcrossScenes();
}
