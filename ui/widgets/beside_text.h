#pragma once
#include "engine/engine.h"

// Stands right before the letters of a centred text: an icon and its word stay together on a button of any width.
class BesideText : public Component {
 public:
  Ref<Label> text;  // beside it in the layout
  double gap = 10;

  void beforeDraw() override;
  FIELDS(BesideText, Component, text, gap)
};
