#pragma once
#include "server/world.h"

// What players have reached in the songs.
namespace standin {

struct Clear {
  int64_t music = 0, difficulty = 0;  // 0 to 2
  int64_t score = 0;
  int stars = 0;  // 0 to 3
  bool isAllSuperPerfect = false;
  int64_t season = -1;  // of the world records; -1 between them
};
int64_t monthOf(int64_t unixMs);                     // 202312 of a moment on the server's clock, 9 hours ahead
bool keepClear(Player&, const Clear&, int64_t now);  // true: it is the song's first

}  // namespace standin
