#pragma once
#include "engine/std.h"

// Tells which bonuses the song has these days, and why.
class MusicAnniversaryAssist {
 public:
  static void Open(int16_t musicCode, std::function<void()> closed);
};
