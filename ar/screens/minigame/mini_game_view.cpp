#include "ar/screens/minigame/mini_game_view.h"

#include "ar/ar_assist.h"
#include "content/local_paths.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"

COMPONENT(ARMiniGameView)

namespace {

void Play(const char* sound) { SoundFx::Play(sound, 0.7f); }

}  // namespace

void ARMiniGameView::Open(Shared<Param> p) {
  paramBuffer_ = std::move(p);
  auto texts = ARAssist::GetParam_MinigameInfo(this, paramBuffer_->arData);
  Init(paramBuffer_->arCamera);
  OpenInfo(texts);
}

void ARMiniGameView::Init(Ref<Camera> camera) {
  info->Init(camera);
  oxQuiz->Init(camera);
  result->Init(camera);
  info->SetActive(true);
  isARSceneExited_ = false;
  Play(AssetControl::SOUND_AR_MINIGAME_GAME_START);
}

void ARMiniGameView::OpenInfo(Shared<ARMiniGameSubView_Info::Param> p) {
  ActiveGamePanel(info);
  info->Open(std::move(p));
}

void ARMiniGameView::OpenQuiz(Shared<ARMiniGameSubView_OXQuiz::Param> p) {
  ActiveGamePanel(oxQuiz);
  oxQuiz->Open(std::move(p));
  Play(AssetControl::SOUND_AR_MINIGAME_QUIZ_BTN);
}

void ARMiniGameView::RefreshQuiz() {
  oxQuiz->Refresh();
  oxQuiz->quizContextAnim->play("ar_context");
  Play(AssetControl::SOUND_AR_MINIGAME_QUIZ_APPEAR);
}

void ARMiniGameView::OpenResult(Shared<ARMiniGameSubView_Result::Param> p) {
  ActiveGamePanel(result);
  oxQuiz->EndMiniGame();
  result->Open(p);
  Play(AssetControl::SOUND_AR_MINIGAME_RESULT_POPUP_APPEAR);
  if (!p->IsSuccess) return PlayResultFailedSound();
  result->ResultHighScoreAnim();
  PlayResultSuccessSound();
  if (!GetParam()->arData) return;
  ARAssist::IsRewardReceived(GetParam()->arData->Code(), [param = GetParam()](bool isReceived) {
    if (isReceived) param->isMiniGameEndReceived = false;
  });
}

void ARMiniGameView::ActiveGamePanel(const Ref<ARMiniGameSubView>& panel) {
  for (Ref<ARMiniGameSubView> each :
       {Ref<ARMiniGameSubView>(info), Ref<ARMiniGameSubView>(oxQuiz), Ref<ARMiniGameSubView>(result)})
    each->SetActive(each == panel);
}

// --- Sounds

void ARMiniGameView::PlayBGM() {
  if (!BgmPlayer::IsPlaying(AssetControl::SOUND_AR_MINIGAME_BGM))
    BgmPlayer::PlaySingle(AssetControl::SOUND_AR_MINIGAME_BGM, true, 0.7f);
}
void ARMiniGameView::StopPlayBGM() {
  if (BgmPlayer::IsPlaying(AssetControl::SOUND_AR_MINIGAME_BGM)) BgmPlayer::Stop(AssetControl::SOUND_AR_MINIGAME_BGM);
}
void ARMiniGameView::PlayResultSuccessSound() { Play(AssetControl::SOUND_AR_MINIGAME_RESULT_SUCCESS); }
void ARMiniGameView::PlayResultFailedSound() { Play(AssetControl::SOUND_AR_MINIGAME_RESULT_FAILED); }

// ---

const Shared<ARMiniGameView::Param>& ARMiniGameView::GetParam() {
  if (!paramBuffer_) paramBuffer_ = std::make_shared<Param>();
  return paramBuffer_;
}

const Shared<CancellableSignal>& ARMiniGameView::CancelSignal() {
  if (!cancelSignal_)
    cancelSignal_ = std::make_shared<CancellableSignal>([self = Ref(this)] { return !self || self->isARSceneExited_; });
  return cancelSignal_;
}

void ARMiniGameView::whenDisabled() {
  isARSceneExited_ = true;
  Super::whenDisabled();
}
