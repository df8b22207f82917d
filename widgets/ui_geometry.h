#pragma once
#include "widgets/better_list.h"

// The quads of one widget: four vertices each, upper right, lower right, lower left, upper left.
struct UIGeometry {
  BetterList<Vec3f> verts{4};  // as the widget made them
  BetterList<Vec2f> uvs{4};
  BetterList<Color32> cols{4};
  BetterList<Vec3f> mRtpVerts{4};  // the same in the panel's space
  Vec3f mRtpNormal{};              // of every vertex, when the panel asks for normals
  Vec4f mRtpTan{};

  bool HasVertices() const { return verts.size > 0; }
  bool HasTransformed() const { return mRtpVerts.size > 0 && mRtpVerts.size == verts.size; }
  void Clear();
  void Reserve(int32_t capacity);
  void ApplyOffset(Vec3 offset);
  void ApplyTransform(const Matrix& widgetToPanel, bool normals);
  // Appends everything; `n` and `t` are null without normals.
  void WriteToBuffers(BetterList<Vec3f>& v, BetterList<Vec2f>& u, BetterList<Color32>& c, BetterList<Vec3f>* n,
                      BetterList<Vec4f>* t) const;
};
