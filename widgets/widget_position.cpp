/*
 * Converts points between touch pixels, design units and widget world units. Setup stores the
 * design's size and ends with Update, which derives the values that depend on the screen. Of the
 * conversions only the one for touches reads those; the others need just the design's size.
 */
#include "widgets/widget_position.h"

// Both sizes are divided by, so neither may be 0.
void WidgetPosition::Setup(double manualW, double manualH) {
  ManualW = manualW;
  ManualH = manualH;
  AspectRatio = manualW / manualH;
  AspectRatioInv = manualH / manualW;
  ManualHalfW = manualW / 2;
  ManualHalfH = manualH / 2;
  ManualHalfWInv = 1 / ManualHalfW;
  ManualHalfHInv = 1 / ManualHalfH;
  Update();
}

void WidgetPosition::Update() {
  double width = Screen::width(), height = Screen::height();
  CurrentRateX = ManualW / width;
  CurrentRateY = ManualH / height;
  // The larger rate makes the whole design fit. For 1136 x 640 on 2272 x 1536 pixels the rates are
  // 0.5 and about 0.42, so 0.5 counts; 256 pixels remain in height, and the Y offset becomes 320 +
  // 256 / 2 / 2 = 384.
  CurrentRate = std::max(CurrentRateX, CurrentRateY);
  CurrentBezelOffsetX = CurrentBezelOffsetY = 0;
  CurrentGamePosToLocalX = ManualHalfW;
  CurrentGamePosToLocalY = ManualHalfH;
  if (AspectRatio < width / height) {
    double pixels = height / ManualH;  // a unit
    CurrentBezelOffsetX = width - ManualW * pixels;
    CurrentGamePosToLocalX += CurrentBezelOffsetX / 2 / pixels;
  } else {
    double pixels = width / ManualW;
    CurrentBezelOffsetY = height - ManualH * pixels;
    CurrentGamePosToLocalY += CurrentBezelOffsetY / 2 / pixels;
  }
}

Vec2 WidgetPosition::TouchPosToWidgetLocalPos(PlanePoint p) {
  return {p.x * CurrentRate - CurrentGamePosToLocalX, p.y * CurrentRate - CurrentGamePosToLocalY};
}
Vec2 WidgetPosition::PixelPosToWidgetLocalPos(PlanePoint p) { return {p.x - ManualHalfW, ManualHalfH - p.y}; }
Vec2 WidgetPosition::GamePosToWidgetLocalPos(PlanePoint p) { return {p.x - ManualHalfW, p.y - ManualHalfH}; }
Vec2 WidgetPosition::WidgetLocalPosToPixelPos(PlanePoint p) { return {ManualHalfW + p.x, ManualHalfH - p.y}; }
Vec2 WidgetPosition::WidgetLocalPosToGamePos(PlanePoint p) { return {ManualHalfW + p.x, ManualHalfH + p.y}; }
Vec2 WidgetPosition::ConvertWidgetWorldPosToLocalPos(PlanePoint p) {
  // AspectRatioInv * ManualHalfW equals ManualHalfH, so both axes grow alike: by 320 for a design
  // 640 high.
  return {AspectRatioInv * p.x * ManualHalfW, ManualHalfH * p.y};
}
Vec2 WidgetPosition::ConvertWidgetLocalPosToWorldPos(PlanePoint p) {
  return {AspectRatio * p.x * ManualHalfWInv, ManualHalfHInv * p.y};
}
Vec2 WidgetPosition::WidgetWorldPosToPixelPos(PlanePoint p) {
  return WidgetLocalPosToPixelPos(ConvertWidgetWorldPosToLocalPos(p));
}
Vec2 WidgetPosition::WidgetWorldPosToGamePos(PlanePoint p) {
  return WidgetLocalPosToGamePos(ConvertWidgetWorldPosToLocalPos(p));
}
