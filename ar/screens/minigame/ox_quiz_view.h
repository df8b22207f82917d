#pragma once
#include "ar/rules/true_or_false.h"
#include "ar/screens/minigame/button_view.h"
#include "ar/screens/minigame/mini_game_sub_view.h"

// The quiz itself: a sentence, and whether it is true.
class ARMiniGameSubView_OXQuiz : public ARMiniGameSubView {
 public:
  struct Param : ARMiniGameSubView::Param, TrueOrFalse {
    OnClick onClickTrueButton, onClickFalseButton;
    explicit Param(TrueOrFalse game) : TrueOrFalse(std::move(game)) {}
  };
  struct EffectParam {  // of one answer
    bool isTrueBtn = false, isCorrect = false;
    float proceedTime = 1;
    int32_t changeScoreAmount = 100;
    int32_t score = 0;  // before it
  };

  Ref<Label> miniGameContext, scoreText, remainTimeText, remainQuizHeaderText, remainQuizValText;
  Ref<Button> trueBtnObj, falseBtnObj;
  Ref<ARMiniGameButtonView> trueBtnView, falseBtnView;
  Ref<Image> timerGage;
  Ref<Animation> scoreTextAnim, quizContextAnim, timerAnim;  // the first one's object is the text that rises
  float gageWarningTime = 0;

  void Init(Ref<Camera>) override;
  void Open(Shared<Param>);  // with its first question
  void Refresh();            // shows the present one
  const Shared<Param>& GetParam() const { return paramBuffer_; }

  // Shows what came of an answer; both buttons rest until its end.
  void OnMiniGameBtnClicked(EffectParam, std::function<void()> callback);
  void ActiveBtnEffect(bool isCorrect);
  void AddScoreAnim(bool isCorrect, int32_t increaseAmount);
  void ScoreTextIncreaseAnim(int32_t score, int32_t amount);
  void ChangeScoreText(int32_t score) { scoreText->text = WithCommas(score); }
  void ChangeRemainQuestionNumberText(int32_t currentQuizIndex, int32_t totalQuizNum);
  void EndMiniGame();
  bool IsScoreTextAnimCompleted() const { return !scoreTextAnim->isPlaying(); }
  bool IsTimerAnimCompleted() const { return !timerAnim->isPlaying(); }
  void PlayResultSuccessSound(), PlayResultFailedSound();

  // --- The remaining time. A game ends with its last question, so nobody starts these.
  void SetGageWarningTime(float warningTime) { gageWarningTime = warningTime; }
  static Task RemainTimeUpdateSeconde(Ref<ARMiniGameSubView_OXQuiz>, Shared<CancellableSignal>);
  void UpdateRemainTimeText(float remainTime, float fillAmount);
  static Task TimeLimitSound(float gageWarningTime);

  void OnClickTrue(), OnClickFalse();
  void whenDisabled() override;
  FIELDS(ARMiniGameSubView_OXQuiz, ARMiniGameSubView, miniGameContext, scoreText, remainTimeText, remainQuizHeaderText,
         remainQuizValText, trueBtnObj, falseBtnObj, trueBtnView, falseBtnView, timerGage, scoreTextAnim,
         quizContextAnim, timerAnim, gageWarningTime, OnClickTrue, OnClickFalse)

 private:
  Shared<Param> paramBuffer_;
  Ref<ARMiniGameButtonView> clickedButtonView_;
  bool textIncreaseAnimFinished_ = true, isTimeLimitSoundPlayed_ = false;
  std::optional<TaskHandle> effectCoroutine_, textIncreaseCoroutine_, timeLimitSoundCoroutine_;

  void SetInteractable(bool);
  static Task MiniGameBtnClickedEffect(Ref<ARMiniGameSubView_OXQuiz>, EffectParam, std::function<void()> callback);
};
