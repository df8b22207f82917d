/*
 * Looks up a player's clips and states, selects a clip by number and passes clip events to their
 * listeners.
 */
#include "ui/animation_clips.h"

const std::vector<Shared<Clip>>& AnimationClips::AniClips() const {
  // Static, because a reference to it is returned when there is no player.
  static const std::vector<Shared<Clip>> none;
  return animation ? animation->clips : none;
}

// Unlike AniClips, this needs a player.
std::vector<Animation::State>& AnimationClips::AniStates() const { return animation->states(); }

void AnimationClips::SetClip(int index) {
  selectedIndex_ = index;
  if (index >= 0 && index < int(AniClips().size())) animation->clip = AniClips()[size_t(index)];
}

void AnimationClips::OnEvent(int index) { EventListener(index); }

COMPONENT(AnimationClips)

void AnimationEvent::OnTrigger() {
  if (listener) listener->OnAnimationEvent();
}

COMPONENT(AnimationEvent)
