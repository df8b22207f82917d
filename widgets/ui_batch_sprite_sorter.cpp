/*
 * Collects the entries of the batches for a frame, sorts them if asked and appends their quads to
 * the widget's mesh. BeginUpdate empties the buffer, a batch appends through UpdateRenderingOrder,
 * and EndUpdate must follow the last batch, since it sorts what is there by then.
 */
#include "widgets/ui_batch_sprite_sorter.h"

COMPONENT(UIBatchSpriteSorter)

void UIBatchSpriteSorter::SetAtlas(Shared<UIAtlas> atlas) {
  Atlas = std::move(atlas);
  SetMaterial(Atlas ? Atlas->spriteMaterial : nullptr);
}

const Shared<Material>& UIBatchSpriteSorter::GetMaterial() {
  // Picks up the material when the atlas was set without SetAtlas or got its material later.
  if (!material_ && Atlas && Atlas->spriteMaterial) SetMaterial(Atlas->spriteMaterial);
  return material_;
}

void UIBatchSpriteSorter::OnStart() {
  UIAtlas::Expect(Atlas, *object());
  SetAtlas(Atlas);
  object()->setLocalScale({1, 1, 1});
  spriteRenderOrder_.Reserve(RectangleMaxNum);
}

// --- A frame.

void UIBatchSpriteSorter::BeginUpdate() {
  // An empty buffer stays empty, so there is no change to report.
  if (spriteRenderOrder_.size == 0) return;
  MarkAsChanged();
  spriteRenderOrder_.Clear();
}

UIBatchSprite::RenderOrder& UIBatchSpriteSorter::UpdateRenderingOrder() {
  MarkAsChanged();
  return spriteRenderOrder_;
}

void UIBatchSpriteSorter::EndUpdate() {
  // Only the first `size` places are sorted; spare ones behind them may hold null.
  auto used = spriteRenderOrder_.ToArray().first(size_t(spriteRenderOrder_.size));
  if (IsSorting) Sort(used, [](auto& a, auto& b) { return a->Order < b->Order ? -1 : a->Order > b->Order; });
}

void UIBatchSpriteSorter::OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) {
  for (auto& entry : spriteRenderOrder_) entry->Fill(verts, uvs, cols);
}

// Entries have their places in the sorter's space: no pivot moves them.
void UIBatchSpriteSorter::OnApplyTransform(const Matrix& worldToPanel, bool generateNormals) {
  mGeom.ApplyTransform(worldToPanel * object()->toWorld(), generateNormals);
}
