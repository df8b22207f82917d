#pragma once
#include "music/music_control.h"

// In the order that the player chose. `isFavoriteFirst`: a favourite counts as if it stood 10,000 places further ahead.
// Songs that nothing tells apart keep their order.
void SortSongs(MusicControl::Songs&, MusicSortType, bool isFavoriteFirst);
