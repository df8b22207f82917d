#pragma once
#include <algorithm>

// How far a loading is, from 0 to 1. Each step has its own share, and begins where the last one came to.
class LoadingProgress {
 public:
  float Value() const { return begin_ + sub_ * (next_ - begin_); }

  void Setup(double next) {  // a step begins, which ends there
    begin_ = Value();
    next_ = float(next);
    sub_ = 0;
  }
  void UpdateSub(double share) { sub_ = float(std::clamp(share, 0.0, 1.0)); }  // of the step
  void Clear() { *this = {}; }

 private:
  float begin_ = 0, next_ = 0, sub_ = 0;
};
