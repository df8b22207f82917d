/*
 * Prepares pooled sprite entries and hands them over for drawing. Reset builds the pool and
 * resolves names to atlas positions; in a frame Take lends entries, their user fills in place and
 * texture coordinates, and EndUpdate appends them to the sorter's buffer. Texture coordinates come
 * from CalcSpriteUV, which needs the indexes that LoadIndexes has looked up in the current atlas.
 */
#include "widgets/ui_batch_sprite.h"

#include "widgets/kit/widget_math.h"

COMPONENT(UIBatchSprite)

// --- Entries.

void UIBatchSprite::IBatchSpritable::Fill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs,
                                          BetterList<Color32>& cols) const {
  for (int32_t i = Start() * 4; i < Count() * 4; ++i) {
    Vec2f p = GetPosition(i);
    verts.Add({p.x, p.y, 0});
    uvs.Add(GetUV(i));
    cols.Add(GetColor(i));
  }
}

void UIBatchSprite::DefaultSpriteCache::Fill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs,
                                             BetterList<Color32>& cols) const {
  for (size_t i = 0; i < 4; ++i) {
    verts.Add({pos[i].x, pos[i].y, 0});
    uvs.Add(uv[i]);
    cols.Add(color);
  }
}

void UIBatchSprite::DefaultSpriteCache::UpdatePosition(double x, double y, double w, double h, UIWidget::Pivot pivot) {
  Vec2 offset = CalcPivotOffset(pivot);
  // With an offset of (-0.5, 0.5), an x of 100 and a w of 10 give edges at 95 and 105.
  auto left = float(x + offset.x * w), right = float(x + (offset.x + 1) * w);
  auto top = float(y + offset.y * h), bottom = float(y + (offset.y - 1) * h);
  pos = {
      {{right, top}, {right, bottom}, {left, bottom}, {left, top}}
  };
}

void UIBatchSprite::DefaultSpriteCache::UpdatePositionAndRotation(double x, double y, double w, double h,
                                                                  UIWidget::Pivot pivot, Quat rotation) {
  // Built around the origin first, because the rotation turns about it; the pivot then moves to
  // (x, y).
  UpdatePosition(0, 0, w, h, pivot);
  for (auto& corner : pos) {
    Vec3 turned = rotation * Vec3(corner.x, corner.y);
    corner = {float(x + turned.x), float(y + turned.y)};
  }
}

void UIBatchSprite::DefaultSpriteCache::UpdateUV(const UIBatchSprite& batch, int32_t index) {
  UpdateUV(batch, index, 0, 0, 0, 0);
}
void UIBatchSprite::DefaultSpriteCache::UpdateUV(const UIBatchSprite& batch, int32_t index, int xMinOffset,
                                                 int xMaxOffset, int yMinOffset, int yMaxOffset) {
  // The offsets are not remembered, so comparing `sprIdx` alone does not show that they changed.
  sprIdx = index;
  Rect r = batch.CalcSpriteUV(index, xMinOffset, xMaxOffset, yMinOffset, yMaxOffset);
  auto left = float(r.xMin()), right = float(r.xMax()), bottom = float(r.yMin()), top = float(r.yMax());
  uv = {
      {{right, top}, {right, bottom}, {left, bottom}, {left, top}}
  };
}

// --- Set-up.

void UIBatchSprite::Reset() {
  // The pool is made once, so a SpriteMaxCount changed later does not alter its room. The names
  // come before the UV sets, which read the indexes made from them.
  if (Pool.Capacity() == 0) Pool = {SpriteMaxCount, SpriteMaxCount, [this](auto&) { return AllocateSprite(); }};
  ChangeSpriteNames();
  ResetUVSets();
  Clear();
}

void UIBatchSprite::ChangeSpriteNames() {
  spriteNamesFinished_.clear();
  for (Name name : SpriteNames)
    spriteNamesFinished_.push_back(SpriteNamePrefix.empty() ? name : Name(SpriteNamePrefix + name.Text()));
  LoadIndexes();
}

void UIBatchSprite::LoadIndexes() {
  spriteIndexes_.clear();
  // An absent name still takes a place, so positions here match those in SpriteNames.
  for (Name name : spriteNamesFinished_) spriteIndexes_.push_back(Atlas ? Atlas->IndexOf(name) : -1);
}

Shared<UIAtlas> UIBatchSprite::ChangeAtlas(Shared<UIAtlas> atlas) {
  // Entries keep the coordinates they have, so their users must call UpdateUV again even for the
  // same index.
  std::swap(Atlas, atlas);
  LoadIndexes();
  return atlas;
}

void UIBatchSprite::UVSet::Reset(const UIBatchSprite& batch) {
  UV = batch.CalcSpriteUV(Index, xMinOffset, xMaxOffset, yMinOffset, yMaxOffset);
}
void UIBatchSprite::ResetUVSets() {
  for (auto& set : UVSets) set.Reset(*this);
}

void UIBatchSprite::whenFirstFrame() {
  Super::whenFirstFrame();
  UIAtlas::Expect(Atlas, *object());
  // A Reset that came earlier stands; a second one would drop the entries taken since.
  if (Pool.Capacity() == 0) Reset();
}

// --- A frame.

UIBatchSprite::IBatchSpritable& UIBatchSprite::Take(int32_t order) {
  auto& entry = *Pool.Alloc();
  entry.Order = order;
  return entry;
}
UIBatchSprite::DefaultSpriteCache& UIBatchSprite::RenderSprite(int32_t order) {
  return dynamic_cast<DefaultSpriteCache&>(Take(order));  // a poly batch has entries of its own kind
}

void UIBatchSprite::EndUpdate(RenderOrder& buffer) {
  // The buffer shares the entries instead of copying them, so what is written to them before
  // drawing still shows.
  for (auto& entry : Pool) buffer.Add(entry);
}

// --- Texture.

Rect UIBatchSprite::CalcSpriteUV(int32_t sprIdx, int xMinOffset, int xMaxOffset, int yMinOffset, int yMaxOffset) const {
  if (sprIdx < 0 || sprIdx >= int32_t(spriteIndexes_.size()) || !Atlas) return {};
  auto index = size_t(spriteIndexes_[size_t(sprIdx)]);  // of an absent one: beyond any list
  if (index >= Atlas->spriteList.size()) return {};
  Rect offsets = FromEdges(xMinOffset, yMinOffset, xMaxOffset, yMaxOffset);
  // Offsets of 1 and -1 turn the edges 10 and 20 into 11 and 19 before the conversion.
  return Atlas->ToTexCoords(AddEdges(Atlas->spriteList[index].outer, offsets));
}
