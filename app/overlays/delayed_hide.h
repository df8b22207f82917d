#pragma once

// Puts off the end of an overlay to the second late frame, so that it doesn't blink when somebody needs it again at
// once.
class DelayedHide {
 public:
  void Ask() { isAsked_ = true; }
  void Cancel() { isAsked_ = false; }
  bool IsDue() {  // asked once in every late frame
    frames_ = isAsked_ ? frames_ + 1 : 0;
    if (frames_ < 2) return false;
    *this = {};
    return true;
  }

 private:
  bool isAsked_ = false;
  int frames_ = 0;
};
