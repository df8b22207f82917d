/*
 * Shows a title in two labels and moves both sideways in a loop when the text is wider than
 * limitWidth. SetText measures the text, places the labels and decides whether they run; eachFrame
 * waits for waitTime and then moves them.
 */
#include "app/texts/flow_title.h"

#include "app/system_control.h"
#include "ui/placement.h"
#include "ui/ui_extension.h"

COMPONENT(FlowTitle)

static void PutText(Ref<Label> text, Label::Align align, double pivot, double x) {
  text->align = align;
  text->object()->setPivot({pivot, 0.5});
  text->object()->setAnchoredPosition({x, 0});
}

void FlowTitle::SetText(const std::string& text) {
  // Remembered for good, because PutText below makes the label left-aligned and the next call
  // could no longer see that it was centred.
  isCenterText_ |= firstText->align == Label::MiddleCenter;
  isAnimStart_ = false;
  firstText->text = secondText->text = text;
  PutText(firstText, Label::MiddleLeft, 0, 0);
  double width = firstText->preferredWidth();
  bool isWide = width > limitWidth;
  secondText->object()->setActive(isWide);
  if (!isWide) {
    if (isCenterText_) PutText(firstText, Label::MiddleCenter, 0.5, limitWidth * 0.5);
    return;
  }
  distance_ = isManualDistance ? textManualDistance : width + textDistance;
  EngineExtension::SetAnchoredPositionX(secondText, distance_);
  t_ = 0;
  isAnimStart_ = true;
}

void FlowTitle::eachFrame() {
  if (!isAnimStart_ || SystemControl::IsPaused()) return;
  t_ += Time::delta();
  if (t_ < waitTime) return;
  Vec3 way = userDirection * (movespeed * Time::delta());
  for (auto& text : {firstText, secondText}) {
    double x = text->object()->anchoredPosition().x + way.x;
    // With a distance of 300 the labels start at 0 and 300. The one that reaches -300 is put back
    // at 300, behind the other, which is then near 0.
    text->object()->setAnchoredPosition({x <= -distance_ ? distance_ : x, 0});
  }
}

void FlowTitle::SetAlpha(float alpha) {
  for (auto& text : {firstText, secondText}) UIExtension::SetAlpha(text, alpha);
}

void FlowTitle::SetColor(Color color) {
  for (auto& text : {firstText, secondText}) text->color = color;
}
