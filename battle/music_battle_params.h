#pragma once
#include "battle/screens/music_battle_popup.h"

// What the battle's popup shows of the season that the server has told of last.
Shared<MusicBattlePopup::Params> GetMusicBattleParams();
MusicBattleRankingView::Params GetRankingParams();
MusicBattleMusicListView::Songs GetMusicListParams();
MusicBattleMyView::Params GetMyParams();
MusicBattleInfoView::Params GetInfoParams();  // without timeEnd, which is the opener's

struct BattleRecord {  // in the words of the ranking
  std::string win, draw, lose;
};
BattleRecord RecordTexts(int64_t win, int64_t draw, int64_t lose);
