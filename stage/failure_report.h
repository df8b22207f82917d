#pragma once
#include "foundation/types.h"

// A play that ended without a clear. The makers' statistics hear where players fail.
struct FailedPlay {
  int32_t seconds = 0;  // into the song
  int32_t miss = 0, good = 0, perfect = 0, superPerfect = 0, combo = 0;
  int32_t score = 0;           // without the anniversary's bonus
  bool isSurrendered = false;  // the player left; else life ran out
};

// Nothing depends on it: answers and failures are passed over. Without an address in "statistics.server" nothing is
// sent.
void SendFailureReport(const FailedPlay&);
