#include "music/music_contents_mission_control.h"
#include "music/music_ranking_control.h"
#include "music/record_control.h"

// What others ask of this folder before it is built: nothing is done.

void MusicRankingControl::Open() {}
void MusicRankingControl::Close() {}
void RecordControl::Close() {}
void MusicContentsMissionControl::Open() {}
void MusicContentsMissionControl::Close() {}
