#pragma once
#include "engine/std.h"

// Shows the player's deck for the group of the selected card: live-theme cards where they are equipped, others where
// not.
class LiveThemePreviewCardAssist {
 public:
  static void Open(std::function<void()> closed);
};
