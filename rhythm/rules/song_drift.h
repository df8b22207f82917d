#pragma once
#include "engine/std.h"

// Tells when a song that has lost the beat is to be moved. A seek is heard, so only one that stays off is worth it.
class SongDrift {
 public:
  // Each frame, in seconds. Mostly nothing; else where the song has to go on.
  std::optional<float> Correction(float wanted, float actual) {
    float lag = wanted - actual;
    framesOff_ = std::abs(lag) < 0.05f ? 0 : framesOff_ + 1;
    if (framesOff_ < 21) return std::nullopt;
    framesOff_ = 0;
    return wanted + std::max(lag, 0.f) / 2;  // a slow one will lag again
  }
  void Reset() { framesOff_ = 0; }

 private:
  int32_t framesOff_ = 0;  // in a row
};
