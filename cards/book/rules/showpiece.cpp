#include "cards/book/rules/showpiece.h"

bool Overtakes(const BookRank& group, const BookRank& best, float levelWeight) {
  if (group.grade == CardGrade::NON) return false;
  if (best.grade == CardGrade::NON || best.grade < group.grade) return true;
  if (best.grade != group.grade) return false;
  auto keyOf = [=](const BookRank& rank) { return float(rank.level) * levelWeight + rank.gauge; };
  return keyOf(group) == keyOf(best) ? best.updated < group.updated : keyOf(group) > keyOf(best);
}
