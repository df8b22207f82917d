#pragma once
#include "music/music_ranking_control.h"

// A player's place in a season of the world record.
struct WorldRecordRow {
  User user;
  int32_t score = 0;
  int64_t updatedAt = 0;  // server milliseconds
  std::vector<LeaderCard> cards;
  bool isMe = false;
};

// The player's own record of the season, which may be newer than the ranking's file.
struct OwnWorldRecord {
  User user;
  int32_t score = 0;  // 0: none
  int64_t updatedAt = 0;
  std::vector<LeaderCard> cards;
};

// The best hundred: what was reached within the season, and the player's own record in its place.
std::vector<WorldRecordRow> WorldRecordRows(const std::vector<Shared<MusicRankingControl::MusicRanking>>&, Term season,
                                            const OwnWorldRecord&);
