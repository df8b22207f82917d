/*
 * Keeps a freely chosen rectangle of the atlas and draws it over the whole quad. UpdateUVs takes
 * over the rectangle of a new sprite, and UpdateChanged compares what would be rendered with the
 * last time, so a plain write to the fields is noticed.
 */
#include "widgets/displays/ui_dynamic_sprite.h"

#include "widgets/kit/widget_math.h"

COMPONENT(UIDynamicSprite)

Rect UIDynamicSprite::UV() { return Atlas() ? Atlas()->ToTexCoords(OffsetRect) : OffsetRect; }

void UIDynamicSprite::SetUV(const Rect& uv) {
  // Only an atlas measured in pixels needs the conversion; otherwise the rectangle is stored as it
  // comes.
  auto texture = Atlas() && Atlas()->coordinates == UIAtlas::Pixels ? MainTexture() : nullptr;
  OffsetRect = texture ? ToPixels(uv, texture->width, texture->height, true) : uv;
}

Rect UIDynamicSprite::RenderingRect() const { return AddEdges(OffsetRect, Padding); }
Rect UIDynamicSprite::RenderingUV() { return Atlas() ? Atlas()->ToTexCoords(RenderingRect()) : RenderingRect(); }

void UIDynamicSprite::ResetUV() {
  // Records the sprite's rectangle first, so that a later update doesn't take it for new and
  // overwrite changes made after the reset.
  UpdateUVs(false);
  if (auto& sprite = GetSprite()) OffsetRect = sprite->outer;
}

void UIDynamicSprite::ResetUV_All() {
  ResetUV();
  Padding = {};
}

void UIDynamicSprite::UpdateUVs(bool force) {
  Super::UpdateUVs(force);
  auto& sprite = GetSprite();
  if (!sprite || std::exchange(spriteRect_, sprite->outer) == sprite->outer) return;
  if (!IsAdvanced) OffsetRect = sprite->outer;
}

void UIDynamicSprite::MakePixelPerfect() {
  auto sprite = GetSprite();
  if (!sprite) return;
  Vec3 size = object()->localScale();
  if (MainTexture()) {
    size = {double(roundEven(Atlas()->pixelSize * OffsetRect.width)),
            double(roundEven(Atlas()->pixelSize * OffsetRect.height)), 1};
    object()->setLocalScale(size);
  }
  // The sprite's paddings are shares of its size: 0.5 on the left makes the snapped width 1.5
  // times as large.
  SnapToPixels(roundEven(size.x * (sprite->paddingLeft + 1 + sprite->paddingRight)),
               roundEven(size.y * (sprite->paddingTop + 1 + sprite->paddingBottom)));
}

void UIDynamicSprite::UpdateChanged() {
  UpdateUVs(false);
  if (std::exchange(lastRect_, RenderingRect()) != RenderingRect()) MarkAsChanged();
  Super::UpdateChanged();
}

void UIDynamicSprite::OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) {
  AddQuad({0, -1, 1, 1}, RenderingUV(), verts, uvs, cols);
}
