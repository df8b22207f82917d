#pragma once
#include "foundation/types.h"

// Moves the value of a gauge to another one, in a time that goes with the distance: slowly at first, fastest at the
// end. Its owner passes the time, in seconds of whichever clock, and shows the value.
class UIGaugeNormalizedAction : public Component {
 public:
  enum ACTION_STATE : int { None, Add, Erase };  // still, rising, falling

  float ActionSecTimeFullLengthAdd = 2, ActionSecTimeFullLengthErase = 4;  // from 0 to 1, and back
  float ActionAccelAdd = 1.5f, ActionAccelErase = 1.5f;                    // 1: evenly

  double Value() const { return value_; }  // 0..1
  ACTION_STATE State() const { return state_; }
  bool IsAction() const { return state_ != None; }

  void Set(double value);                      // at once
  bool Play(double value, double curSecTime);  // from the present value. False: it is there already
  void Update_(double curSecTime);
  void Update(double curSecTime) { Update_(curSecTime); }
  void Stop() { Set(destination_); }

  // Goes to `value`, `delta` away, in the direction of the state. False: it went there at once.
  bool SetAction(double value, double delta, double curSecTime);
  double ActionSecTimeFullLength() const;  // of the present direction
  double ActionAccel() const;

  FIELDS(UIGaugeNormalizedAction, Component, ActionSecTimeFullLengthAdd, ActionSecTimeFullLengthErase, ActionAccelAdd,
         ActionAccelErase)

 private:
  ACTION_STATE state_ = None;
  double value_ = 0, source_ = 0, delta_ = 0, destination_ = 0;
  double startTime_ = 0, length_ = 0;
};
