/*
 * Carries a widget's quads from its own space into the panel's lists. ApplyOffset changes only the
 * widget's vertices, so it must come before ApplyTransform, which makes the panel's copy from
 * them. WriteToBuffers appends that copy, with the uvs and colors as they are.
 */
#include "widgets/ui_geometry.h"

namespace {

Vec3f Normalized(Vec3 v) {
  double size = length(v);
  // A vector of length 0 stays 0 instead of being divided by it.
  if (size > 0) v = v * (1 / size);
  return {float(v.x), float(v.y), float(v.z)};
}

}  // namespace

void UIGeometry::Clear() {
  verts.Clear();
  uvs.Clear();
  cols.Clear();
  mRtpVerts.Clear();
}

void UIGeometry::Reserve(int32_t capacity) {
  verts.Reserve(capacity);
  uvs.Reserve(capacity);
  cols.Reserve(capacity);
  mRtpVerts.Reserve(capacity);
}

void UIGeometry::ApplyOffset(Vec3 offset) {
  for (auto& v : verts) v = {float(v.x + offset.x), float(v.y + offset.y), float(v.z + offset.z)};
}

void UIGeometry::ApplyTransform(const Matrix& widgetToPanel, bool normals) {
  mRtpVerts.Clear();
  mRtpVerts.Reserve(verts.Capacity());
  for (auto& v : verts) {
    Vec3 p = widgetToPanel.point({v.x, v.y, v.z});
    mRtpVerts.Add({float(p.x), float(p.y), float(p.z)});
  }
  if (!normals) return;
  // A widget is flat, so one normal and one tangent do for all its vertices.
  mRtpNormal = Normalized(widgetToPanel.direction({0, 0, -1}));
  auto right = Normalized(widgetToPanel.direction({1, 0, 0}));
  mRtpTan = {right.x, right.y, right.z, -1};
}

void UIGeometry::WriteToBuffers(BetterList<Vec3f>& v, BetterList<Vec2f>& u, BetterList<Color32>& c,
                                BetterList<Vec3f>* n, BetterList<Vec4f>* t) const {
  v.AddRange(mRtpVerts);
  u.AddRange(uvs);
  c.AddRange(cols);
  // A null `n` skips the loop; with `n` given, `t` must be there too.
  for (int32_t i = 0; n && i < mRtpVerts.size; ++i) {
    n->Add(mRtpNormal);
    t->Add(mRtpTan);
  }
}
