#pragma once
#include "ui/view.h"

// A line of text that runs sideways, round and round, when it is wider than its box.
class FlowTitle : public View {
 public:
  Ref<Label> firstText, secondText;  // the same text; the second one follows the first
  float limitWidth = 0;              // of the box
  float textDistance = 0;            // free space between the two
  float textManualDistance = 0;      // from the beginning of one to that of the other, if isManualDistance
  bool isManualDistance = false;
  float waitTime = 0;   // seconds until it begins to run
  float movespeed = 0;  // units a second
  Vec3 userDirection{-1, 0, 0};

  void SetText(const std::string&);
  void SetAlpha(float);
  void SetColor(Color);
  bool FlowAnimationOn() const { return isAnimStart_; }

  void eachFrame() override;
  FIELDS(FlowTitle, View, firstText, secondText, limitWidth, textDistance, textManualDistance, isManualDistance,
         waitTime, movespeed, userDirection)

 private:
  bool isCenterText_ = false;  // as laid out
  bool isAnimStart_ = false;
  double distance_ = 0;  // from one text to the other
  double t_ = 0;         // seconds since the text was set
};
