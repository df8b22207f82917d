#pragma once
#include "ui/view.h"

// Bars, or decorations, beside a scene that doesn't fill the screen. One at a time.
class Bezel : public View {
 public:
  bool useLeft = false, useTop = false, useRight = false, useBottom = false;
  Rect screenSize{-320, 240, 640, -480};         // what the scene fills, in units
  int bezelMinSize = 1000, bezelMaxSize = 2100;  // thickness and length of the bars
  Ref<Image> left, top, right, bottom;
  Ref<Object> ratio3v2, ratio4v3, ratio16v10, ratioSide;  // decorations for screens of these shapes

  static Ref<Bezel> Instance();  // the latest one

  void UpdateScreenSize();
  void DoUpdate();
  void CheckBezelImage(bool isEnableBezel);
  void SetBezelImage();  // decorations instead of bars

  void whenCreated() override;
  void whenDestroyed() override;
  FIELDS(Bezel, View, useLeft, useTop, useRight, useBottom, screenSize, bezelMinSize, bezelMaxSize, left, top, right,
         bottom, ratio3v2, ratio4v3, ratio16v10, ratioSide)
};
