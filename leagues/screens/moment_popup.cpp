#include "leagues/screens/moment_popup.h"

COMPONENT(LeagueMomentPopup)

void LeagueMomentPopup::OnBuild() {
  Super::OnBuild();
  SetBtnXVisible(false);
  stop(locking_);
}

void LeagueMomentPopup::Play(int32_t clip) {
  if (!AnimationClips::IsValid(anim)) return;
  anim->SetClip(clip);
  EngineExtension::ForcePlay(anim->animation, true);
}
void LeagueMomentPopup::LockWhilePlaying() { locking_ = startTask(UnlockAfterwards()); }

Task LeagueMomentPopup::UnlockAfterwards() {
  auto lock = [this](bool isLocked) {
    btnOk.SetInteractable(!isLocked);
    if (auto& params = GetParam()) params->backBtnLock = isLocked;
  };
  lock(true);
  do co_await endOfFrame();
  while (AnimationClips::IsValid(anim) && anim->animation->isPlaying());
  lock(false);
  WhenShown();
}
