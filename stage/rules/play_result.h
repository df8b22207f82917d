#pragma once
#include "data/enums.h"
#include "stage/member_score.h"

// How a play that was cleared is reckoned up.
namespace GameControl {

// --- What each member of the group has brought.

// Scores in whole points. What is cut off from one member's goes to the next.
std::vector<int32_t> ToWholeScores(std::span<const double> memberScores);

// Which artist of its group each member of the play is, by place. The play may leave out those who are hidden from
// view.
std::vector<size_t> ArtistsOfMembers(size_t memberCount, std::span<const ArtistViewType> artists);

void SortByArtist(std::vector<CardScore>&);
void SortByScore(std::vector<CardScore>&);  // the best first; at the same score whoever has the better card

// --- Rhythm points.

enum class Judged { Good, Perfect, SuperPerfect };
Judged MostJudgements(int32_t good, int32_t perfect, int32_t superPerfect);  // of two, the better one

// One half is shown as the reward, the other as the bonus of the player's level.
struct RhythmPoints {
  int32_t gameMoney = 0, levelBonus = 0;
};
struct RhythmPointRates {
  int32_t base = 0;
  int32_t scorePerPoint = 1;
  int32_t difficulty = 0;
  double judgement = 0;  // the difficulty's points count so many times
};
RhythmPoints RhythmPointsFor(int32_t totalScore, const RhythmPointRates&);

float MissPercent(int32_t missCount, int32_t noteCount);

}  // namespace GameControl
