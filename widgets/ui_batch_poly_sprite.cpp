/*
 * Supplies the batch with entries of several quads and appends their visible vertices to the mesh
 * lists.
 */
#include "widgets/ui_batch_poly_sprite.h"

COMPONENT(UIBatchPolySprite)

Shared<UIBatchSprite::IBatchSpritable> UIBatchPolySprite::AllocateSprite() const {
  return std::make_shared<PolyCache>(QuadCapacity, UVCapacity);
}

void UIBatchPolySprite::PolyCache::Fill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs,
                                        BetterList<Color32>& cols) const {
  // Quads become vertices here: a `start` of 1 and a `count` of 3 append vertices 4 to 11.
  for (size_t i = size_t(start) * 4; i < size_t(count) * 4; ++i) {
    auto& p = pos.at(i);
    verts.Add({p.x, p.y, 0});
    uvs.Add(uv.at(i % 4));
    cols.Add(color);
  }
}
