#pragma once
#include "tools/demo/music/score.h"

// Scores as sound.
namespace demo {

constexpr int soundRate = 44100;
using Sound = std::vector<std::array<float, 2>>;  // left and right

// As it is played, neither balanced nor faded. Without what began before `from`, until all has rung out.
Sound synthesize(const Score&, double from, double seconds);

double loudnessOf(const Sound&);  // LUFS, as broadcasters measure it
// Brings it to that loudness; peaks stay below -1 dB. A loop's gain goes round, too.
Sound master(const Sound&, double loudness, bool isLoop);

Sound render(const Score&);                                  // the whole
Sound excerptOf(const Score&, double from, double seconds);  // with soft ends
std::string rendererVersion();                               // another one when the same score may sound otherwise

}  // namespace demo
