#pragma once
#include "engine/render.h"

namespace engine {

// Moves particles beside their flight, in units a second.
struct ParticleDrift {
  std::vector<float> sideways;    // spread over their lifetime
  float upLeast = 0, upMost = 0;  // each rises with a speed of its own
};
void setDrift(ParticleSystem&, ParticleDrift);  // for those that begin from now on

}  // namespace engine
