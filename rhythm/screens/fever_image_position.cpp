/*
 * Sets the object's height on enabling, on the first frame and on a new screen size.
 */
#include "rhythm/screens/fever_image_position.h"

#include "ui/screen/screen_helper.h"

COMPONENT(FeverImagePosition)

void FeverImagePosition::whenEnabled() {
  Super::whenEnabled();
  Check();
}

void FeverImagePosition::whenFirstFrame() {
  Super::whenFirstFrame();
  Check();
}

void FeverImagePosition::Check() {
  // Heights of 300 and -340 add up to -40, which gives 40 on a tall screen.
  double higher = anchor->localPosition().y + parent->localPosition().y;
  bool isTall = ScreenHelper::GetAspectRatio(ScreenHelper::GetCurrentScreenSize()) >= ScreenHelper::RATIO_16V10;
  object()->setLocalPosition({0, isTall ? std::abs(higher) : 0, 0});
}
