#pragma once
#include "widgets/ui_sprite.h"

// A sprite of which only a part shows: a timer that runs out.
class UIFilledSprite : public UISprite {
 public:
  float fillAmount = 1;  // 0..1
  bool vertical = true;  // from below; else from the left

  FIELDS(UIFilledSprite, UISprite, fillAmount, vertical)

 protected:
  void UpdateChanged() override;
  void OnFill(BetterList<Vec3f>& verts, BetterList<Vec2f>& uvs, BetterList<Color32>& cols) override;

 private:
  std::pair<float, bool> last_;  // as it was filled last
};
