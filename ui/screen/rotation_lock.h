#pragma once
#include "engine/engine.h"

// While one of them lives, the picture stays as it is when the device is turned.
class RotationLock {
 public:
  RotationLock() {
    if (locks_++ > 0) return;
    before_ = Screen::rotations();
    Screen::setRotations({.landscapeLeft = false, .landscapeRight = false});
  }
  ~RotationLock() {
    if (--locks_ == 0) Screen::setRotations(before_);
  }
  RotationLock(const RotationLock&) = delete;

 private:
  static inline int locks_ = 0;
  static inline Rotations before_;
};
