#include "ar/screens/minigame/ox_quiz_view.h"

#include "app/texts/locale.h"
#include "ar/screens/minigame/mini_game_view.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"

COMPONENT(ARMiniGameSubView_OXQuiz)

namespace {

constexpr float effectSeconds = 0.8f, countingSeconds = 1;

}  // namespace

void ARMiniGameSubView_OXQuiz::Init(Ref<Camera> camera) {
  SetInteractable(true);
  Super::Init(camera);
  ChangeScoreText(0);
  scoreTextAnim->object()->setActive(false);  // a game that was broken off may have left it
  isTimeLimitSoundPlayed_ = false;
}

void ARMiniGameSubView_OXQuiz::Open(Shared<Param> p) {
  paramBuffer_ = std::move(p);
  paramBuffer_->Dequeue();
  Refresh();
}

void ARMiniGameSubView_OXQuiz::Refresh() {
  if (!paramBuffer_) return;
  ChangeScoreText(paramBuffer_->Score);
  ChangeRemainQuestionNumberText(paramBuffer_->CurrentQuizIndex, paramBuffer_->TotalQuizCount);
  miniGameContext->text = paramBuffer_->CurrentQuizData ? paramBuffer_->CurrentQuizData->Context() : "";
}

void ARMiniGameSubView_OXQuiz::ChangeRemainQuestionNumberText(int32_t currentQuizIndex, int32_t totalQuizNum) {
  remainQuizHeaderText->text = T(40103757);
  remainQuizValText->text = Text::Format(T(40103758), currentQuizIndex, totalQuizNum);
}

void ARMiniGameSubView_OXQuiz::SetInteractable(bool isOn) {
  for (auto& button : {trueBtnObj, falseBtnObj}) button->setInteractable(isOn);
}

void ARMiniGameSubView_OXQuiz::OnClickTrue() {
  if (auto param = paramBuffer_) Tell(param->onClickTrueButton, param->view);
}
void ARMiniGameSubView_OXQuiz::OnClickFalse() {
  if (auto param = paramBuffer_) Tell(param->onClickFalseButton, param->view);
}

// --- After an answer

void ARMiniGameSubView_OXQuiz::OnMiniGameBtnClicked(EffectParam p, std::function<void()> callback) {
  SetInteractable(false);
  clickedButtonView_ = p.isTrueBtn ? trueBtnView : falseBtnView;
  CoroutineTaskManager::RemoveTask(effectCoroutine_);
  effectCoroutine_ = CoroutineTaskManager::AddTask(MiniGameBtnClickedEffect(this, p, std::move(callback)));
}

Task ARMiniGameSubView_OXQuiz::MiniGameBtnClickedEffect(Ref<ARMiniGameSubView_OXQuiz> self, EffectParam p,
                                                        std::function<void()> callback) {
  self->ActiveBtnEffect(p.isCorrect);
  if (p.isCorrect) {
    self->AddScoreAnim(true, p.changeScoreAmount);
    self->ScoreTextIncreaseAnim(p.score, p.changeScoreAmount);
    SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_QUIZ_CORRECT, 0.7f);
    co_await until([self] { return self->IsScoreTextAnimCompleted(); });
  } else {
    self->textIncreaseAnimFinished_ = true;
    SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_QUIZ_INCORRECT, 0.7f);
  }
  co_await until([self] { return self->clickedButtonView_->IsAnimFinished(); });
  co_await until([self] { return self->textIncreaseAnimFinished_; });
  self->SetInteractable(true);
  self->scoreTextAnim->object()->setActive(false);
  callback();
}

void ARMiniGameSubView_OXQuiz::ActiveBtnEffect(bool isCorrect) { clickedButtonView_->Effect(isCorrect, effectSeconds); }

void ARMiniGameSubView_OXQuiz::AddScoreAnim(bool isCorrect, int32_t increaseAmount) {
  auto pop = scoreTextAnim->object();
  pop->setActive(true);
  pop->get<Label>()->text = isCorrect ? Text::Format("+{0}", increaseAmount) : "";
  if (isCorrect) scoreTextAnim->play("ar_score_correct");
}

void ARMiniGameSubView_OXQuiz::ScoreTextIncreaseAnim(int32_t score, int32_t amount) {
  textIncreaseAnimFinished_ = false;
  CoroutineTaskManager::RemoveTask(textIncreaseCoroutine_);
  auto finished = [self = Ref(this)] {
    if (self) self->textIncreaseAnimFinished_ = true;
  };
  textIncreaseCoroutine_ = CoroutineTaskManager::AddTask(TextIncreaseAnim(
      float(score), float(score + amount), countingSeconds, scoreText, paramBuffer_->view->CancelSignal(), finished));
}

void ARMiniGameSubView_OXQuiz::EndMiniGame() {
  if (auto bar = timerAnim->object()->find("Bar")) bar->get<Image>()->color = Color32{0, 214, 210, 255};
  timerAnim->stop();
}

void ARMiniGameSubView_OXQuiz::PlayResultSuccessSound() {
  SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_RESULT_SUCCESS, 0.7f);
}
void ARMiniGameSubView_OXQuiz::PlayResultFailedSound() {
  SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_RESULT_FAILED, 0.7f);
}

void ARMiniGameSubView_OXQuiz::whenDisabled() {
  for (auto* task : {&textIncreaseCoroutine_, &effectCoroutine_, &timeLimitSoundCoroutine_})
    CoroutineTaskManager::RemoveTask(*task);
  Super::whenDisabled();
}

// --- The remaining time

Task ARMiniGameSubView_OXQuiz::RemainTimeUpdateSeconde(Ref<ARMiniGameSubView_OXQuiz> self,
                                                       Shared<CancellableSignal> signal) {
  for (; self && self->paramBuffer_ && !CancellableSignal::IsCanceled(signal); co_await endOfFrame()) {
    auto& game = *self->paramBuffer_;
    game.ReduceRemainTime(float(Time::delta()));
    float fill = game.StartTime < 0 ? 1 : game.RemainTime > 0 ? game.RemainTime / game.StartTime : 0;
    self->UpdateRemainTimeText(game.RemainTime, fill);
  }
}

void ARMiniGameSubView_OXQuiz::UpdateRemainTimeText(float remainTime, float fillAmount) {
  int32_t whole = int32_t(std::max(remainTime, 0.0f));
  remainTimeText->text = Text::Format(T(40103756), Text::Format("{0:D2} : {1:D2}", whole / 60 % 60, whole % 60));
  if (remainTime <= gageWarningTime) {
    if (!std::exchange(isTimeLimitSoundPlayed_, true)) {
      SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_TIME_LIMIT, 0.7f);
      timeLimitSoundCoroutine_ = CoroutineTaskManager::AddTask(TimeLimitSound(gageWarningTime));
    }
    if (remainTime > 0 && !timerAnim->isPlaying()) timerAnim->play("ar_timer");
    if (remainTime <= 0 && timerAnim->isPlaying()) timerAnim->stop();
  }
  timerGage->fillAmount = fillAmount;
}

Task ARMiniGameSubView_OXQuiz::TimeLimitSound(float gageWarningTime) {
  for (float left = gageWarningTime; left > 0; --left) {
    co_await seconds(1);
    SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_TIME_LIMIT, 0.7f);
  }
}
