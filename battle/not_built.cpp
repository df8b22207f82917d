#include "battle/music_battle_control.h"

// What others ask of this folder before it is built: nothing is done.

void MusicBattleControl::Open() {}
void MusicBattleControl::Close() {}
