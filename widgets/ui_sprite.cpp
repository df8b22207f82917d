/*
 * Draws one sprite of an atlas as a single quad. The sprite is either looked up by its name or
 * handed over directly, and `spriteSet_` tells which; `GetSprite` settles this for the other
 * methods. `UpdateUVs` turns the sprite's rectangle into texture coordinates and stores them, and
 * `OnFill` only reads the stored result, so changes must pass through `UpdateUVs` first.
 */
#include "widgets/ui_sprite.h"

#include "widgets/kit/widget_math.h"

COMPONENT(UISprite)

// --- Which sprite.

void UISprite::SetAtlas(Shared<UIAtlas> atlas) {
  if (atlas_ == atlas) return;
  atlas_ = std::move(atlas);
  sprite_ = nullptr;
  spriteSet_ = false;
  SetMaterial(atlas_ ? atlas_->spriteMaterial : nullptr);
  MarkAsChanged();
  UpdateUVs(true);
}

void UISprite::SetSpriteName(Name name) {
  if (spriteName_ == name) return;
  spriteName_ = name;
  sprite_ = nullptr;
  spriteSet_ = false;
  MarkAsChanged();
}

const AtlasSprite& UISprite::GetSprite() {
  if (!atlas_) sprite_ = nullptr;
  // A sprite that was handed over is kept even if it is null; one found by name is kept as long as
  // the name still matches.
  if (!atlas_ || spriteSet_ || (sprite_ && sprite_->name == spriteName_)) return sprite_;
  sprite_ = atlas_->GetSprite(spriteName_);
  if (!sprite_) sprite_ = atlas_->SpriteAt(0);
  // After falling back to the first sprite its name is taken over, so the next call finds a match
  // and doesn't search again.
  if (sprite_) spriteName_ = sprite_->name;
  SetMaterial(sprite_ ? atlas_->spriteMaterial : nullptr);
  return sprite_;
}

void UISprite::SetSprite(AtlasSprite sprite) {
  bool isNew = sprite_ != sprite;
  // Must be set before anything below asks for the sprite, or `GetSprite` would look it up by name
  // and replace it.
  spriteSet_ = true;
  if (isNew) {
    sprite_ = std::move(sprite);
    spriteName_ = sprite_ ? sprite_->name : Name();
    MarkAsChanged();
  }
  SetMaterial(atlas_ && sprite_ ? atlas_->spriteMaterial : nullptr);
  if (isNew && sprite_) UpdateUVs(true);
}

void UISprite::SetAtlasAndSpriteFast(Shared<UIAtlas> atlas, AtlasSprite sprite) {
  if (!atlas) sprite = nullptr;
  atlas_ = std::move(atlas);
  SetSprite(std::move(sprite));
  MarkAsChanged();
}

const Shared<Material>& UISprite::GetMaterial() {
  // A null sprite that was set on purpose leaves the widget without a material, and so it draws
  // nothing.
  bool isEmpty = !atlas_ || atlas_->spriteList.empty() || (spriteSet_ && !sprite_);
  if (!material_ && !isEmpty) {
    SetMaterial(atlas_->spriteMaterial);
    UpdateUVs(true);
  }
  return material_;
}

// --- Which part of the texture.

Rect UISprite::Outer() {
  UpdateUVs(false);
  return outer_;
}
Rect UISprite::OuterUV() {
  UpdateUVs(false);
  return outerUV_;
}

void UISprite::UpdateUVs(bool force) {
  auto& sprite = GetSprite();
  // Only the sprite's rectangle is compared, so a new `OuterOffset` alone needs `force`. Without a
  // texture `outer_` keeps its old value, and a later call tries again.
  if (!sprite || (!force && outer_ == sprite->outer) || !MainTexture()) return;
  outer_ = sprite->outer;
  outerUV_ = atlas_->ToTexCoords(AddEdges(outer_, OuterOffset));
  MarkAsChanged();
}

// --- Its rectangle.

Vec2 UISprite::PivotOffset() {
  auto& sprite = GetSprite();
  if (!sprite) return UIWidget::PivotOffset();
  double left = sprite->paddingLeft, right = sprite->paddingRight, top = sprite->paddingTop,
         bottom = sprite->paddingBottom;
  // Paddings are fractions of the drawn size. With 0.1 left and 0.3 right the columns are 0.1,
  // -0.6 and -1.3; without padding they are 0, -0.5 and -1.
  std::array columns{left, (-1 - right + left) / 2, -1 - right}, rows{-top, (1 + bottom - top) / 2, 1 + bottom};
  return {columns[size_t(pivot) % 3], rows[size_t(pivot) / 3 % 3]};
}

void UISprite::MakePixelPerfect() {
  auto sprite = GetSprite();
  auto texture = MainTexture();
  if (!sprite || !texture) return;
  Rect pixels = ToPixels(OuterUV(), texture->width, texture->height, true);
  int width = roundEven(pixels.width * atlas_->pixelSize), height = roundEven(pixels.height * atlas_->pixelSize);
  object()->setLocalScale({double(width), double(height), 1});
  // The scale covers only the drawn part, but the position is snapped by the size with padding: a
  // width of 10 with paddings 0.1 and 0.3 counts as 14.
  SnapToPixels(roundEven(width * (1 + sprite->paddingLeft + sprite->paddingRight)),
               roundEven(height * (1 + sprite->paddingTop + sprite->paddingBottom)));
}

// --- What it draws.

void UISprite::OnStart() {
  if (atlas_ || !spriteName_.IsEmpty()) UIAtlas::Expect(atlas_, *object());
  if (atlas_) UpdateUVs(true);
}

bool UISprite::OnUpdate() {
  // Returning true makes the geometry anew even if nothing else was marked as changed.
  bool isRenamed = std::exchange(lastName_, spriteName_) != spriteName_;
  if (isRenamed) MarkAsChanged();
  UpdateUVs(false);
  return isRenamed;
}

void UISprite::OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) {
  AddQuad({0, -1, 1, 1}, outerUV_, verts, uvs, cols);
}
