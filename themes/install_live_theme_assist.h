#pragma once
#include "engine/std.h"

// Brings the sounds and videos of live themes onto the device that the player owns and it lacks.
class InstallLiveThemeAssist {
 public:
  static void Open(std::function<void(bool isOk)> completed);  // false: the player didn't want to, or gave up
};
