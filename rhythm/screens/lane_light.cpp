#include "rhythm/screens/lane_light.h"

#include "widgets/displays/ui_poly_sprite.h"

COMPONENT(LaneLight)

void LaneLight::whenFirstFrame() {
  Super::whenFirstFrame();
  auto& sprite = *object()->get<UIPolySprite>();
  Vec2 near = track->SampleTopToBottomCen(lane, to);
  Vec2 half{length(track->BottomPos.at(1) - track->BottomPos.at(0)) * to / 2, 0};
  sprite.LT = track->TopPos - half;
  sprite.RT = track->TopPos + half;
  sprite.LB = near - half;
  sprite.RB = near + half;
  sprite.SetUV();
}
