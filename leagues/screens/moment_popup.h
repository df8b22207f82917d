#pragma once
#include "app/popups/popup.h"
#include "ui/animation_clips.h"

// A popup that shows how something changes. It can be closed when all stands.
class LeagueMomentPopup : public Popup {
 public:
  void OnBuild() override;
  virtual void WhenShown() {}  // all stands

  Ref<AnimationClips> anim;
  FIELDS(LeagueMomentPopup, Popup, anim)

 protected:
  void Play(int32_t clip);  // from its start
  void LockWhilePlaying();

 private:
  TaskHandle locking_;
  Task UnlockAfterwards();
};
