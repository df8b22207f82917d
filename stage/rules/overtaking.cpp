#include "stage/rules/overtaking.h"

int32_t HeadphonesThatFit(int32_t won, int32_t owned, int32_t most) { return std::clamp(most - owned, 0, won); }

RankingType RowAfterOvertaking(int32_t rank, int32_t myRank, int32_t overtaken) {
  if (rank == myRank) return RankingType::My;
  return rank > myRank && rank <= myRank + overtaken ? RankingType::Degrade : RankingType::None;
}
