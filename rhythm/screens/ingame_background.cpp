#include "rhythm/screens/ingame_background.h"

#include "ui/screen/screen_helper.h"

COMPONENT(IngameBackground)

void IngameBackground::whenCreated() {
  Super::whenCreated();
  Resize();
}

void IngameBackground::Resize() {
  Vec3 size;
  if (screentype == GameOver) {
    Vec2 extended;
    ScreenHelper::ConvertExtendSize(ScreenHelper::BaseSize, extended);
    size = extended;
  } else {  // song pictures are squares
    double width = ScreenHelper::GetCurrentScreenSize().x;
    size = {width, width, 1};
  }
  for (auto& picture : background)
    if (picture) picture->setLocalScale(size);
}
