#pragma once
#include "music/music_ranking_control.h"

// What decides between two players.
struct Standing {
  int32_t highscore = 0;
  int64_t updatedAt = 0;
  int64_t objectID = 0;
};

// 1: r ranks above l, -1: below it, 0: they are the same. The higher score, then who reached it first, then the older
// account.
int32_t CalcNewRanker(const Standing& l, const Standing& r);

// The rows of the file, in its order. `me`: whose row is MyRanking; -1: nobody's.
void Rebuild(MusicRankingControl::Data&, int64_t me);

// The file is some minutes old: puts the player's newest score of this season into its list. What doesn't belong to the
// first hundred any more leaves it; a player's row that does so keeps rank 100.
void MergeMine(MusicRankingControl::Data&, const User& me, const Record&, int16_t season);

Shared<MusicRankingControl::MusicRanking> ToRow(const MusicRank::Item&, int32_t rawIndex);
MusicRank::Item ToItem(const User&, const Record&);  // the player's of the season, without cards
