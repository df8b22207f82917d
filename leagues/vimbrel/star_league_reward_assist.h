#pragma once
#include "engine/std.h"

// What the Vimbrel league gives.
class StarLeagueRewardAssist {
 public:
  static void Open(std::function<void()> closed);
};
