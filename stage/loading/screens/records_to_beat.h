#pragma once
#include "music/music_ranking_control.h"
#include "stage/loading/screens/ingame_loading_view.h"

// What the loading compares: the world record of the song, and the player's own.
IngameLoadingRecordView::Params WorldRecordOf(const Song&, const Shared<MusicRankingControl::Data>&);
IngameLoadingRecordView::Params MyRecordOf(const Song&);
