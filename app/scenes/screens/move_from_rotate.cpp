/*
 * Maps the turn of targetA to the x of targetB, at the height read in the first frame.
 */
#include "app/scenes/screens/move_from_rotate.h"

COMPONENT(MoveFromRotate)

void MoveFromRotate::whenFirstFrame() {
  Super::whenFirstFrame();
  if (targetB) height_ = targetB->anchoredPosition().y;
}

void MoveFromRotate::eachFrame() {
  if (!targetA || !targetB) return;
  double angle = std::remainder(targetA->localRotation().degrees().y, 360);  // 0: it faces us
  if (std::abs(angle) > 90) return;
  // At 90 degrees x is minValue, at 0 the middle, at -90 maxValue.
  targetB->setAnchoredPosition({lerp(minValue, maxValue, 0.5 - angle / 180), height_});
}
