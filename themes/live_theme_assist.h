#pragma once
#include "themes/live_theme_control.h"

// The viewer: an owned card of a live theme in three dimensions, with its sound and video. What the device lacks of
// them is fetched first.
class LiveThemeAssist {
 public:
  static void Open(Shared<ThemeCardItem>, std::function<void()> closed);
  static bool IsViewingLiveTheme();
  static void StopPlayingSound();  // the game goes to the background
};
