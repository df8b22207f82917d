#pragma once
#include "widgets/ui_batch_sprite.h"

// The widget that draws the entries of one or several batches, in the order of their keys.
class UIBatchSpriteSorter : public UIWidget {
 public:
  Shared<UIAtlas> Atlas;
  Vec2 ClippingSize{1, 1};      // its rectangle for the panel, which hides the sorter as a whole when it lies outside
  bool IsSorting = false;       // else they are drawn as they were appended
  int32_t RectangleMaxNum = 0;  // the most quads in a frame

  void SetAtlas(Shared<UIAtlas>);

  // --- A frame: see UIBatchSprite.
  void BeginUpdate();
  UIBatchSprite::RenderOrder& UpdateRenderingOrder();
  void EndUpdate();

  const Shared<Material>& GetMaterial() override;
  Vec2 RelativeSize() override { return ClippingSize; }
  FIELDS(UIBatchSpriteSorter, UIWidget, Atlas, ClippingSize, IsSorting, RectangleMaxNum)

 protected:
  void OnStart() override;
  void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) override;
  void OnApplyTransform(const Matrix& worldToPanel, bool generateNormals) override;
  int32_t CalcVertexCapacity() const override { return RectangleMaxNum * 4; }

 private:
  UIBatchSprite::RenderOrder spriteRenderOrder_;
};
