#pragma once
#include "music/music_control.h"

// Whether the song is out, and its group on display. False with a warning when the tables lack the group.
bool IsOut(const Song&, DateTime now, int64_t nowMs);

// Whether the player's filter shows the song. What is no filter shows all.
bool IsKept(const Song&, MusicSortType);
