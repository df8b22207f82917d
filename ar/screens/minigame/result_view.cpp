#include "ar/screens/minigame/result_view.h"

#include "app/texts/locale.h"
#include "ar/screens/minigame/mini_game_view.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"

COMPONENT(ARMiniGameSubView_Result)

void ARMiniGameSubView_Result::Open(Shared<Param> p) {
  paramBuffer_ = std::move(p);
  resultGlowEffectObj->setActive(paramBuffer_->IsSuccess);
  if (paramBuffer_->IsSuccess) resultAnim->play("ar_popup_open");
  const std::pair<Ref<Label>, std::string> texts[] = {
      {resultPopupHeader,        LocaleControl::GetString(40103751)     },
      {resultTotalScoreHeader,   LocaleControl::GetString(40103752)     },
      {resultTotalScoreVal,      WithCommas(paramBuffer_->Score)        },
      {resultCorrectNumHeader,   LocaleControl::GetString(40103753)     },
      {resultCorrectNumVal,      std::to_string(paramBuffer_->Correct)  },
      {resultIncorrectNumHeader, LocaleControl::GetString(40103754)     },
      {resultIncorrectNumVal,    std::to_string(paramBuffer_->Incorrect)},
      {resultRetryBtnText,       LocaleControl::GetString(40103755)     },
  };
  for (auto& [label, text] : texts) label->text = text;
  ResultScoreTextIncreaseAnim(paramBuffer_->Score);
  SoundFx::Play(AssetControl::SOUND_AR_MINIGAME_RESULT_POPUP_APPEAR, 0.7f);
}

void ARMiniGameSubView_Result::ResultScoreTextIncreaseAnim(int32_t score) {
  CoroutineTaskManager::RemoveTask(textIncreaseCoroutine_);
  auto signal = paramBuffer_ && paramBuffer_->view ? paramBuffer_->view->CancelSignal() : nullptr;
  textIncreaseCoroutine_ =
      CoroutineTaskManager::AddTask(TextIncreaseAnim(0, float(score), 1, resultTotalScoreVal, signal, [] {}));
}

void ARMiniGameSubView_Result::ResultHighScoreAnim() {
  if (!resultHighScoreAnim->isPlaying()) resultHighScoreAnim->play("ar_popup_open");
}

void ARMiniGameSubView_Result::OnClickRestart() {
  if (auto param = paramBuffer_) Tell(param->onClickRetry, param->view);
}

void ARMiniGameSubView_Result::whenDisabled() {
  CoroutineTaskManager::RemoveTask(textIncreaseCoroutine_);
  Super::whenDisabled();
}
