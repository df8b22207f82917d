#pragma once
#include "themes/live_theme_control.h"

// A card of a live theme, large, with its sound and film.
class LiveThemeAssist {
 public:
  static void Open(Shared<LiveThemeControl::ThemeCardItem>, std::function<void()> closed);
};
