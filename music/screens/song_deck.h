#pragma once
#include "app/scenes/scene.h"
#include "music/screens/select_music_panels.h"
#include "music/song.h"

// What the cards of the song's group show below the songs; none while the song is closed.
std::optional<SelectMusicInfoView::Params> DeckOf(const Shared<Song>&);

// A touch on them leads to the inventory, where that group is open.
void OpenDeckOf(const Song&, Scene& from, Action opened = {});
