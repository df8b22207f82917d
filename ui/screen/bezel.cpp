/*
 * Sets up four bars around the scene's area, or decorations in their place. UpdateScreenSize
 * compares the shapes of device and scene to choose a pair of bars, works out thickness and
 * length, and passes them to DoUpdate, which lays the bars against the area's edges.
 * CheckBezelImage does this first and then may turn to the decorations.
 */
#include "ui/screen/bezel.h"

#include "ui/screen/screen_helper.h"
#include "ui/ui_extension.h"

COMPONENT(Bezel)

static Ref<Bezel> latest;

Ref<Bezel> Bezel::Instance() { return latest; }

void Bezel::whenCreated() {
  Super::whenCreated();
  latest = this;
  UpdateScreenSize();
}
void Bezel::whenDestroyed() {
  // A newer bezel may have taken the place already, and the old one's end must not clear it.
  if (latest == this) latest = nullptr;
  Super::whenDestroyed();
}

void Bezel::UpdateScreenSize() {
  double device = double(Screen::width()) / Screen::height(), design = screenSize.width / screenSize.height;
  bool isWider = design < device;
  for (auto& bar : {left, right})
    if (bar) bar->object()->setActive(isWider);
  for (auto& bar : {top, bottom})
    if (bar) bar->object()->setActive(!isWider);

  constexpr double overlap = 4, thinnest = 10;
  double along = isWider ? screenSize.height : screenSize.width;
  double room = isWider ? along * device - screenSize.width : along / device - screenSize.height;
  // Half the room for each side, plus the overlap: a room of 100 gives 54, and a room of 0 gives
  // the least thickness, 10.
  bezelMinSize = int(std::max(room * 0.5 + overlap, thinnest));
  bezelMaxSize = int(along + overlap);
  DoUpdate();
}

void Bezel::DoUpdate() {
  double thick = bezelMinSize, length = bezelMaxSize;
  // The use flags decide only about placing; UpdateScreenSize switches bars on and off without
  // asking them.
  if (useLeft && left) {
    UIExtension::SetSize(left, {thick, length});
    UIExtension::SetRightPosition(left, Vec2{screenSize.xMin(), 0});
  }
  if (useTop && top) {
    UIExtension::SetSize(top, {length, thick});
    UIExtension::SetBottomPosition(top, Vec2{0, screenSize.yMax()});
  }
  if (useRight && right) {
    UIExtension::SetSize(right, {thick, length});
    UIExtension::SetLeftPosition(right, Vec2{screenSize.xMax(), 0});
  }
  if (useBottom && bottom) {
    UIExtension::SetSize(bottom, {length, thick});
    UIExtension::SetTopPosition(bottom, Vec2{0, screenSize.yMin()});
  }
}

void Bezel::CheckBezelImage(bool isEnableBezel) {
  UpdateScreenSize();
  if (!isEnableBezel && ScreenHelper::IsEnableResolution()) SetBezelImage();
}

void Bezel::SetBezelImage() {
  // Disables the images but leaves their objects' active flags alone. All bars and decorations
  // must be set here, whereas DoUpdate skips missing bars.
  for (auto& bar : {left, top, right, bottom}) bar->setEnabled(false);
  auto type = ScreenHelper::GetScreenRatio();
  ratio3v2->setActive(type == ScreenHelper::ratio_3v2);
  ratio4v3->setActive(type == ScreenHelper::ratio_4v3);
  ratio16v10->setActive(type == ScreenHelper::ratio_16v10);
  // Relies on the order of the constants: whatever lies between these two shares one decoration.
  ratioSide->setActive(type >= ScreenHelper::ratio_18v9 && type <= ScreenHelper::ratio_19_5v9);
}
