#pragma once
#include "ui/view.h"

// Slides one element sideways while another one turns about its upright axis.
class MoveFromRotate : public View {
 public:
  Ref<Object> targetA, targetB;         // the turning one, the sliding one
  float minValue = -50, maxValue = 50;  // where it stands when the other has turned to the right, and to the left

  void whenFirstFrame() override;
  void eachFrame() override;
  FIELDS(MoveFromRotate, View, targetA, targetB, minValue, maxValue)

 private:
  double height_ = 0;  // at which it slides
};
