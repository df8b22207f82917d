#pragma once
#include "engine/std.h"

// How much of each pitch a sound has, from the lowest pitch on.
namespace korrimo {

class Spectrum {
 public:
  explicit Spectrum(size_t pitches);  // a power of two
  ~Spectrum();

  // Of twice as many samples as there are pitches. A sine of full loudness peaks at 1. Good until the next call.
  std::span<const float> Of(std::span<const float> samples);

 private:
  struct Transform;
  std::unique_ptr<Transform> transform_;
};

}  // namespace korrimo
