#pragma once
#include "engine/math.h"

namespace demo {

// The stage of all screens with slow beams of light, dark enough that white texts are read in front of it. `look`
// chooses the light: from 2 to 4 those of the difficulties. `turn`: where in the loop, from 0 to 2 pi.
void paintStageLights(int width, int height, int look, double turn, std::span<Color32> into);

// The stage on which notes fall, with its beams in one colour. Wide pictures show the beams from their lamps on. Any
// thread.
std::vector<Color32> paintPlayStage(int width, int height, Color32 light);

}  // namespace demo
