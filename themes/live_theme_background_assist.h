#pragma once
#include "engine/std.h"

// Shows what stands behind a play when the selected card of a live theme is its group's background.
class LiveThemeBackgroundAssist {
 public:
  static void Open(std::function<void()> closed);
};
