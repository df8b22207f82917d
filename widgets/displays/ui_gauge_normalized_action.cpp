/*
 * Play picks the direction and SetAction stores start, distance and duration; Update_ then
 * computes the value afresh from the time passed, so uneven frames add no error.
 */
#include "widgets/displays/ui_gauge_normalized_action.h"

COMPONENT(UIGaugeNormalizedAction)

namespace {

double NumberOr0(double value) { return std::isnan(value) ? 0 : value; }

}  // namespace

double UIGaugeNormalizedAction::ActionSecTimeFullLength() const {
  return state_ == Add ? ActionSecTimeFullLengthAdd : ActionSecTimeFullLengthErase;
}
double UIGaugeNormalizedAction::ActionAccel() const { return state_ == Add ? ActionAccelAdd : ActionAccelErase; }

void UIGaugeNormalizedAction::Set(double value) {
  value_ = source_ = destination_ = NumberOr0(value);
  delta_ = startTime_ = length_ = 0;
  state_ = None;
}

bool UIGaugeNormalizedAction::Play(double value, double curSecTime) {
  value = NumberOr0(value);
  if (value == destination_ && value == value_) {
    Stop();
    return false;
  }
  // Must be set before SetAction, which reads the duration and the curve of this direction.
  state_ = value > value_ ? Add : Erase;
  return SetAction(value, std::abs(value - value_), curSecTime);
}

bool UIGaugeNormalizedAction::SetAction(double value, double delta, double curSecTime) {
  if (delta < 0) throw InvalidOperation("BAD DELTA");
  if (delta == 0 || ActionSecTimeFullLength() == 0 || ActionAccel() == 0) {
    Set(value);
    return false;
  }
  source_ = value_;
  delta_ = delta;
  destination_ = value;
  startTime_ = curSecTime;
  // From 0.2 to 0.7 at 2 seconds for the full length takes 1 second.
  length_ = ActionSecTimeFullLength() * delta;
  return true;
}

void UIGaugeNormalizedAction::Update_(double curSecTime) {
  if (state_ == None) return;
  double elapsed = std::max(0.0, curSecTime - startTime_);
  if (elapsed >= length_) return Stop();
  // With an exponent of 1.5, half the time makes about 0.35 of the way.
  double moved = std::pow(elapsed / length_, ActionAccel()) * delta_;
  value_ = state_ == Add ? source_ + moved : source_ - moved;
}
