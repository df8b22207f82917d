#include "battle/music_battle_assist.h"
#include "battle/music_battle_control.h"

// What others ask of this folder before it is built: nothing is done.

void MusicBattleControl::Open() {}
void MusicBattleControl::Close() {}
bool MusicBattleControl::IsOpenMusicBattle() { return false; }
bool MusicBattleControl::IsAvaliablePlay() { return false; }
void MusicBattleAssist::Open(std::function<void()> closed, bool) { closed(); }
void MusicBattleResultAssist::Open(std::function<void()> closed) { closed(); }
void MusicBattleInfoAssist::Open(std::function<void()> closed) { closed(); }
