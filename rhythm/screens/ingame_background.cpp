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
  } else {
    double width = ScreenHelper::GetCurrentScreenSize().x;
    size = {width, width, 1};
  }
  for (auto& picture : background) {
    if (!picture) continue;
    picture->setLocalScale(size);
    if (auto texture = picture->get<UITexture>(); texture && screentype == Background) Fit(*texture);
  }
}

// The widget is a square as wide as the screen, which shows the middle of it.
void IngameBackground::Fit(UITexture& widget) {
  auto picture = widget.MainTexture();
  if (!picture) return;
  Vec2 screen = ScreenHelper::GetCurrentScreenSize();
  double shape = double(picture->width) / picture->height;
  double part = std::min(1.0, screen.x / screen.y / shape);  // of its width, when its height fills the screen
  widget.uvRect = {(1 - part) / 2, (1 - part * shape) / 2, part, part * shape};
}
