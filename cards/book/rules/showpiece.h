#pragma once
#include "foundation/types.h"
#include "net/enums.h"

// The group that a card book is proud of.
struct BookRank {
  CardGrade grade{};
  int32_t level = 0;  // of grade R
  float gauge = 0;
  DateTime updated{};  // when its newest card came
};

// The higher grade goes first, then level and gauge, then the newest card. `levelWeight`: what a level counts against a
// full gauge.
bool Overtakes(const BookRank& group, const BookRank& best, float levelWeight);
