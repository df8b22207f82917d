#pragma once
#include "app/scenes/scene.h"
#include "device/audio/voice_control.h"
#include "rhythm/ingame_view.h"

// The screen of a play. It gives the play view what the loading has prepared, and decides where the player goes when
// the view tells of an end.
class IngameScene : public Scene {
 public:
  enum class STATE : int32_t {
    Ingame,
    StageClear,
    ForceClear,
    ChallengeClear,
    Lobby,
    SelectMusic,
    Retry,
    Restart,
    Error,
    GameOver,
    DeprecatedInterface_AutoSyncClear,
    DeprecatedInterface_TutorialClear
  };

  void ExecuteForceClearMusicBattle();  // the battle was ended early

  void OnOpen() override;
  void OnClose() override;
  void OnBack() override { view_->OnBack(); }
  void OnAppSuspend() override { view_->AppSuspend(); }
  void OnAppResume() override { view_->AppResume(); }

 private:
  Ref<IngameView> view_;
  bool isChallengeMission_ = false;  // the play is a try
  bool isFailedChallenge_ = false;   // ... and was the last one
  bool isReported_ = false;          // the makers know that this play failed
  bool isShortageHeadphone_ = false;
  bool updatedDispose_ = true;                  // NetworkHandler's, before the play
  std::optional<engine::Rotations> rotations_;  // those before the play, while they are locked

  // --- Before the play.
  void PrepareDevice();
  void FindMission();
  void ShowMenusOfLeague();
  void Listen();
  void LockAutoRotate(bool isLocked);

  // --- How it ends.
  void Finish(STATE, bool isClearedChallenge, SCENE_TYPE next);
  void OnGameOver();
  void OnLobby();
  void OnRetry();
  void OnRestart();
  void OnError();
  void GiveUp();  // before life has run out
  void CheckChallengeFail();
  void FailDataToServer(bool isSurrendered);

  // --- Where it leads.
  void ChallengeFailed(bool openNoticePopup);
  void RetryGameSuccess();
  void GoToSelectMusic(bool openNoticePopup, double fadeSeconds);
  void FireLeave(double fadeSeconds, std::function<void()> leave);
  void NextScene(SCENE_TYPE, bool isPopup = false);
};
