/*
 * Keeps Color and the widget's own colour in step, late in each frame. `last_` holds what was
 * shown last: when FinalColor differs from it, the widget gets the new value; otherwise a change
 * found on the widget goes back into Color. Either way the additional widgets follow.
 */
#include "widgets/displays/ui_sprite_color.h"

#include "widgets/displays/color_compare.h"

COMPONENT(UISpriteColor)

engine::Color UISpriteColor::FinalColor() const { return {Color.r, Color.g, Color.b, Color.a * ForceAlpha}; }

bool UISpriteColor::FindWidget() {
  if (!Widget) Widget = object()->get<UIWidget>();
  return bool(Widget);
}

void UISpriteColor::Init() {
  isInited_ = true;
  FindWidget();
  initial_ = Color;
}

void UISpriteColor::whenFirstFrame() {
  Super::whenFirstFrame();
  if (!isInited_) Init();
}

void UISpriteColor::eachFrameLate() {
  Super::eachFrameLate();
  if (!Widget) return;
  IsAlphaOnly ? FollowAlpha() : FollowColor();
}

void UISpriteColor::FollowAlpha() {
  float wanted = FinalColor().a, shown = Widget->Alpha();
  // Color is asked first: when both sides changed in one frame, the clip's value wins.
  if (wanted != last_.a)
    Widget->SetAlpha(last_.a = wanted);
  else if (shown != last_.a)
    Color.a = last_.a = shown;
  else
    return;
  ApplyAdditionalWidgets();
}

void UISpriteColor::FollowColor() {
  if (!IsSameColor(FinalColor(), last_))
    Widget->color = last_ = FinalColor();
  else if (!IsSameColor(Widget->color, last_))
    Color = last_ = Widget->color;
  else
    return;
  ApplyAdditionalWidgets();
}

void UISpriteColor::ApplyAdditionalWidgets() {
  for (auto& widget : AdditionalWidgets) {
    if (!widget) continue;
    if (IsAlphaOnly)
      widget->SetAlpha(last_.a);
    else
      widget->color = last_;
  }
}

void UISpriteColor::ForceUpdate(engine::Color color) {
  if (!FindWidget()) return;
  if (IsAlphaOnly) return ForceUpdateAlpha(color.a);
  // `last_` lacks ForceAlpha here, so with a factor of 0.5 an alpha of 1 shows as 1 now and
  // becomes 0.5 in the next eachFrameLate.
  Color = Widget->color = last_ = color;
  ApplyAdditionalWidgets();
}

void UISpriteColor::ForceUpdateAlpha(float alpha) {
  if (!FindWidget()) return;
  Color.a = last_.a = alpha;
  Widget->SetAlpha(alpha);
  ApplyAdditionalWidgets();
}
