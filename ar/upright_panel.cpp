#include "ar/upright_panel.h"

COMPONENT(UprightPanel)

void UprightPanel::whenEnabled() {
  Super::whenEnabled();
  Fit();
}

void UprightPanel::eachFrame() {
  Super::eachFrame();
  Fit();
}

void UprightPanel::Fit() {
  constexpr Vec2 upright{640, 1136};
  auto canvas = object()->getInParents<Canvas>();
  if (!canvas) return;
  Rect screen = canvas->object()->rect();  // shows all of the design screen
  Vec2 size = covers ? upright * std::max(screen.height / upright.x, screen.width / upright.y) : upright;
  if (object()->sizeDelta() != size) object()->setSizeDelta(size);
  object()->setLocalRotation(
      Quat::degrees({0, 0, Screen::orientation() == Orientation::LandscapeRight ? -90.0 : 90.0}));
}
