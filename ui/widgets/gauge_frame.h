#pragma once
#include "ui/managed_component.h"
#include "ui/ui_cache.h"

// A bar with a tail at its end and a decoration that grows with it.
class GaugeFrame : public ManagedComponent {
 public:
  Ref<Image> background, bar;
  UICache tail, decorationCache;
  Ref<Graphic> decoration;
  float decorationPaddingStart = 0;
  float decorationPaddingLast = 0;  // only when the gauge is full
  float maxWidth = 100;             // the bar's length at value 1
  float width = 100, value = 1;
  bool isActiveTail = false, isActiveDecoration = false;

  float Value() const { return value; }
  void SetValue(float);  // 0..1
  float Width() const { return width; }
  void SetWidth(float);  // changes the value, draws nothing
  void SetIsActiveTail(bool);
  void SetIsActiveDecoration(bool);

  void UpdateGauge();
  void UpdateTail();
  void UpdateDeco();
  FIELDS(GaugeFrame, ManagedComponent, background, bar, tail, decorationCache, decoration, decorationPaddingStart,
         decorationPaddingLast, maxWidth, width, value, isActiveTail, isActiveDecoration)
};
