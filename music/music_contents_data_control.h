#pragma once
#include "engine/std.h"

// Pictures and videos of songs, which players collect.
class MusicContentsDataControl {
 public:
  static bool IsContentsOn(int16_t musicCode);  // the song has some now
  static bool HasAll(int16_t musicCode);        // ... and the player has them all
};
