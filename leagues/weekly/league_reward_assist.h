#pragma once
#include "engine/std.h"

// Shows what last week has brought. Answers when that is closed, and at once when nothing is due.
class LeagueRewardAssist {
 public:
  static void Open(std::function<void(bool isReward)>);
  static void Close();
};
