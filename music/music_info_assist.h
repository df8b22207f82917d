#pragma once
#include "engine/std.h"

// Shows a song: who made it, and its pictures and videos if it has some.
class MusicInfoAssist {
 public:
  static void Open(int16_t musicCode, std::function<void()> closed);
};
