#pragma once
#include "ar/ar_control.h"
#include "ar/screens/ar_video_views.h"
#include "ar/screens/minigame/mini_game_view.h"
#include "foundation/task_manager.h"

// On the object that stands on a picture: shows the content of its row.
class ARTrackedControl : public ManagedComponent {
 public:
  struct Param {
    Ref<Camera> camera;
    Shared<ARControl::Data> arData;
    Ref<AR2DVideoView> fullScreenVideoView;
    Ref<Object> arSceneCloseBtn;
  };

  Ref<AR3DVideoView> videoView;
  Ref<ARMiniGameView> miniGameView;

  void Init(Shared<Param>);
  void Stop(const Shared<ARControl::Data>&);  // when it shows that row
  bool IsPlay() const { return isPlay_; }
  void Reset();

  // After a mini-game: its film over the whole screen, then the lobby. No game leads here yet.
  void PlayMiniGameVideo();

  void whenDisabled() override;
  FIELDS(ARTrackedControl, ManagedComponent, videoView, miniGameView)

 private:
  Shared<Param> paramBuffer_;
  bool isPlay_ = false;
  std::optional<TaskHandle> rewardReceiveCoroutine_;

  void ContentActive(ARControl::ContentType);
  void OnVideoFinished(int16_t code);
  void OnRetryBtnClicked();
  static Task RequestReward(Ref<ARTrackedControl>, Shared<Param>);
  static void OnReward(const Ref<ARTrackedControl>&, const Shared<Param>&, const std::vector<RecentProvide>&);
};
