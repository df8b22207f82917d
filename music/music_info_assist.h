#pragma once
#include "engine/std.h"

// Shows a song with its pictures and videos, which the player collects.
class MusicInfoAssist {
 public:
  static void Open(int16_t musicCode, std::function<void()> closed);
};

// Shows a song that has none: its album, its release, its genres.
class MusicInfoOldAssist {
 public:
  static void Open(int16_t musicCode, std::function<void()> closed);
};
