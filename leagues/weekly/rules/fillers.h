#pragma once
#include "foundation/system.h"

// How the fillers of a room play: a little worse each than the row above.

int32_t FillerScore(int32_t above, Random&);
int32_t FillerSongCount(int32_t played, int32_t slots, Random&);  // about as many as `played` by the last real player

// The scores of so many songs, the best first, which add up to the whole. Up to five songs.
std::vector<int32_t> ShareScore(int32_t score, int32_t songs);

// So many different ones of these codes, in any order. When there are too few, they come again.
std::vector<int16_t> DrawFillers(std::vector<int16_t> codes, int32_t count, Random&);
