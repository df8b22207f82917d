#pragma once
#include "engine/std.h"

// The page on which the player changes the settings. What is behind its buttons are flows of their own, during which
// the page is out of sight.
class SettingAssist {
 public:
  static void Open(std::function<void(bool isOk)> closed);  // told once
};
