#pragma once
#include "engine/std.h"

// What the weekly league gives.
class LeagueRewardInfoAssist {
 public:
  static void Open(std::function<void()> closed);
};
