#pragma once
#include "engine/engine.h"

// A short text that goes by itself. A new one takes the place of the one before, whose callback never comes.
class Toast {
 public:
  static inline bool Touchable = true;  // whether a touch sends it away: what callers hand over, without a reason for
  static inline float ShowTime = 3;     // something else, and so many seconds

  // `isPortrait`: turned for who holds the device upright.
  static void Active(const std::string& text, bool isTouchable = Touchable, double timeLength = ShowTime,
                     std::function<void()> callback = {}, bool isPortrait = false);
  static void Complete();  // it is gone at once
  static bool IsActive();
};
