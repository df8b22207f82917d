/*
 * Shows a share of a sprite and marks itself changed when `fillAmount` or `vertical` differs from
 * the last update.
 */
#include "widgets/kit/ui_filled_sprite.h"

COMPONENT(UIFilledSprite)

void UIFilledSprite::UpdateChanged() {
  std::pair now(fillAmount, vertical);
  if (std::exchange(last_, now) != now) MarkAsChanged();
  Super::UpdateChanged();
}

void UIFilledSprite::OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) {
  double share = clamp01(fillAmount);
  if (share == 0) return;
  // At 0.25 the box spans x 0 to 0.25 or, when vertical, y -1 to -0.75; the texture is cut by the
  // same share, so nothing is squeezed.
  Rect box{0, -1, 1, 1}, uv = OuterUV();
  (vertical ? box.height : box.width) *= share;
  (vertical ? uv.height : uv.width) *= share;
  AddQuad(box, uv, verts, uvs, cols);
}
