/*
 * Draws a gauge from a value between 0 and 1 and the matching width in units. SetValue() keeps
 * both in step and redraws bar, tail and decoration; the two switches redraw just their own part.
 */
#include "ui/widgets/gauge_frame.h"

#include "ui/placement.h"
#include "ui/ui_extension.h"

COMPONENT(GaugeFrame)

static void fillTo(Ref<Graphic> graphic, float amount) {
  if (auto image = graphic.as<Image>(); image && image->kind == Image::Filled) image->fillAmount = amount;
}
static void switchTo(const UICache& element, bool on) {
  if (element.gameObject->activeSelf() != on) element.gameObject->setActive(on);
}

void GaugeFrame::SetValue(float to) {
  to = std::isnan(to) ? 0 : std::clamp(to, 0.0f, 1.0f);
  // After SetWidth() has changed the value, repeating that value here draws nothing; UpdateGauge()
  // does.
  if (to == value) return;
  width = to * maxWidth;
  value = to;
  UpdateGauge();
}
void GaugeFrame::SetWidth(float to) {
  if (to == width) return;
  width = to;
  value = width / maxWidth;
}
void GaugeFrame::SetIsActiveTail(bool yes) {
  if (std::exchange(isActiveTail, yes) != yes) UpdateTail();
}
void GaugeFrame::SetIsActiveDecoration(bool yes) {
  if (std::exchange(isActiveDecoration, yes) != yes) UpdateDeco();
}

void GaugeFrame::UpdateGauge() {
  fillTo(bar, value);
  UpdateTail();
  UpdateDeco();
}

void GaugeFrame::UpdateTail() {
  if (!tail) return;
  bool isShown = isActiveTail && value > 0 && value < 1;
  if (isShown && bar) {
    Vec3 place = tail.gameObject->localPosition();
    // The tail follows the end of the fill, counted from the bar's own x; its y and z stay.
    tail.gameObject->setLocalPosition({bar->object()->localPosition().x + width, place.y, place.z});
  }
  switchTo(tail, isShown);
}

void GaugeFrame::UpdateDeco() {
  if (!decoration || !decorationCache) return;
  bool isShown = isActiveDecoration && value > 0;
  if (isShown) {
    fillTo(decoration, value);
    // With paddings 4 and 6 and a maxWidth of 100, half full gives 54 and full gives 110.
    float last = value == 1 ? decorationPaddingLast : 0;
    UIExtension::SetWidth(decorationCache.gameObject, decorationPaddingStart + width + last);
  }
  switchTo(decorationCache, isShown);
}
