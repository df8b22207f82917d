/*
 * Keeps its object's local position equal to its target's, frame by frame.
 */
#include "widgets/ui_follower.h"

COMPONENT(UIFollower)

void UIFollower::eachFrameLate() {
  Super::eachFrameLate();
  if (target && target->localPosition() != object()->localPosition())
    object()->setLocalPosition(target->localPosition());
}
