#pragma once
#include "ui/engine_extension.h"

// Clips that open something, and close it when they are played backwards.
namespace MenuClip {

inline void Play(const Ref<Animation>& player, double speed) {
  if (!player || !player->clip) return;
  player->state(player->clip->name)->speed = speed;
  EngineExtension::ForcePlay(player, speed < 0 ? player->clip->length : 0);
}
inline void Open(const Ref<Animation>& player) { Play(player, 1); }
inline void Close(const Ref<Animation>& player) { Play(player, -1); }

}  // namespace MenuClip
