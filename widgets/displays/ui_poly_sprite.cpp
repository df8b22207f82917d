/*
 * Draws one quad from four free corners and four places in the atlas. SetRect fills both from the
 * widget's scale and the sprite's outer rectangle, SetUV only the latter. OnFill first turns the
 * places into texture coordinates and draws nothing until that has worked once.
 */
#include "widgets/displays/ui_poly_sprite.h"

COMPONENT(UIPolySprite)

Vec2 UIPolySprite::FromParent(Vec2 corner) const {
  Vec3 place = object()->localPosition();
  return {place.x + corner.x, place.y + corner.y};
}

void UIPolySprite::SetRect() {
  Vec3 size = object()->localScale();
  double right = size.x / 2, top = size.y / 2;
  LT = {-right, top};
  LB = {-right, -top};
  RT = {right, top};
  RB = {right, -top};
  SetUV();
}

void UIPolySprite::SetUV() {
  Rect outer = Outer();
  LTUV = {outer.xMin(), outer.yMin()};
  LBUV = {outer.xMin(), outer.yMax()};
  RTUV = {outer.xMax(), outer.yMin()};
  RBUV = {outer.xMax(), outer.yMax()};
  MarkAsChanged();
}

void UIPolySprite::UpdatePoly() { MarkAsChanged(); }

void UIPolySprite::FindUVs() {
  if (!Atlas() || !MainTexture()) return;
  auto uv = [&](Vec2 corner, auto x, auto y) {
    Rect point{corner.x + (OuterOffset.*x)() + (Padding.*x)(), corner.y + (OuterOffset.*y)() + (Padding.*y)(), 0, 0};
    point = Atlas()->ToTexCoords(point);
    return Vec2f{float(point.x), float(point.y)};
  };
  // The same order as the vertices in OnFill: right top, right bottom, left bottom, left top.
  uvs_ = {uv(RTUV, &Rect::xMax, &Rect::yMax), uv(RBUV, &Rect::xMax, &Rect::yMin), uv(LBUV, &Rect::xMin, &Rect::yMin),
          uv(LTUV, &Rect::xMin, &Rect::yMax)};
}

void UIPolySprite::OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) {
  FindUVs();
  if (!uvs_) return;
  Vec3 size = object()->localScale();
  // A widget with a scale of 0 would divide by zero.
  auto share = [](double length, double whole) { return whole == 0 ? 0 : float(length / whole); };
  // The widget's place is added once more when it is drawn, but only the order of drawing looks at the depth.
  auto z = float(object()->localPosition().z);
  // Corners become shares of the widget's size: at a scale of 200 by 100, RT (100, 50) gives (1,
  // 0) and LB (-100, -50) gives (0, -1).
  for (Vec2 corner : {RT, RB, LB, LT})
    verts.Add({share(corner.x + size.x / 2, size.x), share(corner.y - size.y / 2, size.y), z});
  for (Vec2f uv : *uvs_) uvs.Add(uv);
  for (size_t i = 0; i < uvs_->size(); ++i) cols.Add(color);
}
