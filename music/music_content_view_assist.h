#pragma once
#include "engine/std.h"

// Shows a picture or video of a song on the whole screen. Its file is on the device.
class MusicInfoContentViewAssist {
 public:
  static void Open(int16_t musicContentCode, std::function<void()> closed);
};
