#pragma once
#include "widgets/ui_sprite.h"

// A sprite whose corners can be moved one by one, and what they show of the atlas as well.
class UIPolySprite : public UISprite {
 public:
  // Left or right, top or bottom. Call UpdatePoly after writing them.
  Vec2 LT, LB, RT, RB;          // from its own place, in its parent's units
  Vec2 LTUV, LBUV, RTUV, RBUV;  // in the atlas's measure
  Rect Padding;                 // moves each edge of what is shown

  void SetRect();     // a rectangle as large as the widget, showing the whole sprite
  void SetUV();       // the whole sprite
  void UpdatePoly();  // shows what was changed

  // The corners in the parent's space.
  Vec2 CurLeftTopPos() const { return FromParent(LT); }
  Vec2 CurLeftBottomPos() const { return FromParent(LB); }
  Vec2 CurRightTopPos() const { return FromParent(RT); }
  Vec2 CurRightBottomPos() const { return FromParent(RB); }

  FIELDS(UIPolySprite, UISprite, LT, LB, RT, RB, LTUV, LBUV, RTUV, RBUV, Padding)

 protected:
  void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) override;

 private:
  std::optional<std::array<Vec2f, 4>> uvs_;  // the last ones: they stay when the texture goes
  Vec2 FromParent(Vec2 corner) const;
  void FindUVs();
};
