#pragma once
#include "widgets/displays/ui_dynamic_sprite.h"

// Lets a clip choose what the dynamic sprite beside it shows.
class UIDynamicSpriteUVAnimation : public Component {
 public:
  static constexpr int lateOrder = -100;  // before the widgets
  Rect OffsetRect;                        // the clip writes it

  void ResetUV();  // begins with what the sprite shows now

  void eachFrameLate() override;
  FIELDS(UIDynamicSpriteUVAnimation, Component, OffsetRect)

 private:
  Rect last_;
  Ref<UIDynamicSprite> sprite_;
  UIDynamicSprite* Sprite();
};
