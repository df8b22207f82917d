#pragma once
#include "widgets/ui_batch_poly_sprite.h"

// Draws a sprite from one place to another, as wide as it should be at each: a line of a long note, the streak of a
// particle. Its right end lies between the first two corners. Nothing once the batch is full.
void RenderStrip(UIBatchPolySprite& batch, int32_t order, int32_t sprite, const std::array<Vec2, 4>& corners, Color32);
