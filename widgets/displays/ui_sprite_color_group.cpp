/*
 * Writes Color to the widgets below the bases when it differs from what was written last. Init
 * collects them in `widgets_`; ones added later join at the next Refresh. Nothing is read back
 * into Color.
 */
#include "widgets/displays/ui_sprite_color_group.h"

#include "widgets/displays/color_compare.h"

COMPONENT(UISpriteColorGroup)

void UISpriteColorGroup::Refresh() {
  if (Bases.empty()) Bases.resize(1);
  if (!Bases.front()) Bases.front() = object();
  widgets_.clear();
  for (auto& base : Bases) {
    if (!base) continue;
    auto below = base->allInChildren<UIWidget>(true);
    widgets_.insert(widgets_.end(), below.begin(), below.end());
  }
}

void UISpriteColorGroup::Init() {
  isInited_ = true;
  Refresh();
  // Counts the start colour as already written, so hiding begins only with a change of alpha.
  if (AlphaHideAnim) last_ = Color;
  initial_ = Color;
}

void UISpriteColorGroup::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!isInited_) Init();
}

void UISpriteColorGroup::eachFrameLate() {
  Super::eachFrameLate();
  bool isSame = AlphaOnly || AlphaHideAnim ? last_.a == Color.a : IsSameColor(last_, Color);
  if (!isSame) FireUpdate();
}

void UISpriteColorGroup::FireUpdate() {
  for (auto& widget : widgets_) {
    if (!widget || std::find(Ignores.begin(), Ignores.end(), widget) != Ignores.end()) continue;
    // With Color.a at 0.6, a widget at 0.3 stays and one at 0.8 falls to 0.6.
    if (AlphaHideAnim)
      widget->SetAlpha(std::min(widget->Alpha(), Color.a));
    else if (AlphaOnly)
      widget->SetAlpha(Color.a);
    else
      widget->color = Color;
  }
  last_ = Color;
}

void UISpriteColorGroup::ForceUpdate(engine::Color color) {
  Color = color;
  FireUpdate();
}
