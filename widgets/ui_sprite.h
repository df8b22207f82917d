#pragma once
#include "widgets/kit/ui_atlas.h"
#include "widgets/ui_widget.h"

// Shows one sprite of an atlas. All sprites of an atlas below one panel are one draw call.
class UISprite : public UIWidget {
 public:
  Rect OuterOffset;  // moves each edge of what is cut out of the atlas, in the atlas's own measure

  const Shared<UIAtlas>& Atlas() const { return atlas_; }
  void SetAtlas(Shared<UIAtlas>);
  Name SpriteName() const { return spriteName_; }
  void SetSpriteName(Name);  // one that the atlas lacks shows its first sprite
  const AtlasSprite& GetSprite();
  void SetSprite(AtlasSprite);                               // also one of another atlas, if it has the same texture
  void SetAtlasAndSpriteFast(Shared<UIAtlas>, AtlasSprite);  // looks nothing up: for changes in every frame

  Rect Outer();    // of the sprite, in the atlas's measure
  Rect OuterUV();  // what is drawn of the texture
  virtual void UpdateUVs(bool force);
  virtual Vec4 Border() const { return {}; }

  const Shared<Material>& GetMaterial() override;
  void MakePixelPerfect() override;  // as large as the sprite's pixels
  Vec2 PivotOffset() override;       // the sprite's padding lies outside of what is drawn
  FIELDS(UISprite, UIWidget, atlas_, spriteName_, OuterOffset)

 protected:
  void OnStart() override;
  bool OnUpdate() override;
  void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) override;

 private:
  Shared<UIAtlas> atlas_;
  Name spriteName_;
  AtlasSprite sprite_;
  bool spriteSet_ = false;  // given as it is, not by its name
  Name lastName_;           // at the last update
  Rect outer_, outerUV_;    // as they were applied last
};
