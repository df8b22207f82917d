/*
 * Writes one strip into the batch's slot for `order` while there is room: place and colour each
 * time, texture coordinates only when the sprite changes.
 */
#include "rhythm/screens/strip.h"

void RenderStrip(UIBatchPolySprite& batch, int32_t order, int32_t sprite, const std::array<Vec2, 4>& corners,
                 Color32 color) {
  if (!batch.IsAvailablePool()) return;
  auto& strip = batch.RenderSprite(order);
  for (size_t i = 0; i < corners.size(); ++i) strip.pos[i] = {float(corners[i].x), float(corners[i].y)};
  strip.start = 0;
  strip.count = 1;
  strip.color = color;
  // The coordinates depend on the sprite alone, so a slot that has it already keeps them.
  if (strip.sprIdx == sprite) return;
  strip.sprIdx = sprite;
  Rect uv = batch.GetSpriteUV(sprite);
  auto left = float(uv.xMin()), right = float(uv.xMax()), low = float(uv.yMin()), high = float(uv.yMax());
  strip.uv = {
      {right, low },
      {right, high},
      {left,  high},
      {left,  low }
  };
}
