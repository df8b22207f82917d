#pragma once
#include "widgets/ui_sprite.h"

// A sprite that shows any part of the atlas, and another one in each frame if need be: the filled part of a gauge, or a
// pattern that runs through.
class UIDynamicSprite : public UISprite {
 public:
  // In the atlas's measure. Write them, the next frame shows them.
  Rect OffsetRect;          // what it shows; a new sprite replaces it with its own rectangle
  Rect Padding;             // moves each edge of it
  bool IsAdvanced = false;  // a new sprite leaves it alone

  Rect UV();  // the same in texture coordinates
  void SetUV(const Rect&);
  Rect RenderingRect() const;  // with the padding
  Rect RenderingUV();
  void ResetUV();  // the sprite's own rectangle
  void ResetUV_All();

  void UpdateUVs(bool force) override;
  void MakePixelPerfect() override;
  FIELDS(UIDynamicSprite, UISprite, OffsetRect, Padding, IsAdvanced)

 protected:
  void UpdateChanged() override;
  void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) override;

 private:
  Rect spriteRect_;  // of the sprite that was there last
  Rect lastRect_;    // rendered last
};
