#pragma once
#include "ar/screens/minigame/mini_game_sub_view.h"
#include "foundation/task_manager.h"

// The last panel of the mini-game: what was reached, and another try.
class ARMiniGameSubView_Result : public ARMiniGameSubView {
 public:
  struct Param : ARMiniGameSubView::Param {
    bool IsSuccess = false;
    int32_t Score = 0, Correct = 0, Incorrect = 0;
    OnClick onClickRetry;
  };

  Ref<Object> retryBtnObj, resultGlowEffectObj;
  Ref<Animation> resultAnim, resultHighScoreAnim;
  Ref<Label> resultPopupHeader, resultTotalScoreHeader, resultTotalScoreVal, resultCorrectNumHeader,
      resultCorrectNumVal, resultIncorrectNumHeader, resultIncorrectNumVal, resultRetryBtnText;

  void Open(Shared<Param>);
  void ResultScoreTextIncreaseAnim(int32_t score);
  void ResultHighScoreAnim();
  bool IsResultHighScoreAnimCompleted() const { return !resultHighScoreAnim->isPlaying(); }

  void OnClickRestart();
  void whenDisabled() override;
  FIELDS(ARMiniGameSubView_Result, ARMiniGameSubView, retryBtnObj, resultGlowEffectObj, resultAnim, resultHighScoreAnim,
         resultPopupHeader, resultTotalScoreHeader, resultTotalScoreVal, resultCorrectNumHeader, resultCorrectNumVal,
         resultIncorrectNumHeader, resultIncorrectNumVal, resultRetryBtnText, OnClickRestart)

 private:
  Shared<Param> paramBuffer_;
  std::optional<TaskHandle> textIncreaseCoroutine_;
};
