/*
 * Hands the clip's rectangle to the sprite only when it differs from the last one handed over, so
 * a resting clip leaves other writers' changes alone.
 */
#include "widgets/displays/ui_dynamic_sprite_uv_animation.h"

COMPONENT(UIDynamicSpriteUVAnimation)

UIDynamicSprite* UIDynamicSpriteUVAnimation::Sprite() {
  if (!sprite_) sprite_ = object()->get<UIDynamicSprite>();
  return sprite_.get();
}

void UIDynamicSpriteUVAnimation::ResetUV() {
  if (auto sprite = Sprite()) OffsetRect = sprite->OffsetRect;
}

void UIDynamicSpriteUVAnimation::eachFrameLate() {
  Super::eachFrameLate();
  auto sprite = Sprite();
  if (sprite && std::exchange(last_, OffsetRect) != OffsetRect) sprite->OffsetRect = OffsetRect;
}
