#pragma once
#include "ar/ar_control.h"
#include "ar/screens/minigame/info_view.h"
#include "ar/screens/minigame/ox_quiz_view.h"
#include "ar/screens/minigame/result_view.h"

// The mini-game of an AR picture: rules, quiz and result, one of them at a time.
class ARMiniGameView : public ManagedComponent {
 public:
  struct Param {
    Ref<Camera> arCamera;  // before which the panels stand
    Shared<ARControl::Data> arData;
    bool isMiniGameEndReceived = false;  // the end of this game was told
    std::function<void()> onRetryAR;
  };

  Ref<ARMiniGameSubView_Info> info;
  Ref<ARMiniGameSubView_OXQuiz> oxQuiz;
  Ref<ARMiniGameSubView_Result> result;

  void Open(Shared<Param>);
  void Init(Ref<Camera>);
  void OpenInfo(Shared<ARMiniGameSubView_Info::Param>);
  void OpenQuiz(Shared<ARMiniGameSubView_OXQuiz::Param>);
  void RefreshQuiz();  // for the next question
  void OpenResult(Shared<ARMiniGameSubView_Result::Param>);
  void DeactiveGamePanels() { ActiveGamePanel(nullptr); }

  void PlayBGM(), StopPlayBGM();
  void PlayResultSuccessSound(), PlayResultFailedSound();

  const Shared<Param>& GetParam();                  // never null
  const Shared<CancellableSignal>& CancelSignal();  // of what moves on the panels: while the game isn't to be seen

  void whenDisabled() override;
  FIELDS(ARMiniGameView, ManagedComponent, info, oxQuiz, result)

 private:
  Shared<Param> paramBuffer_;
  bool isARSceneExited_ = false;
  Shared<CancellableSignal> cancelSignal_;
  void ActiveGamePanel(const Ref<ARMiniGameSubView>&);
};
