#pragma once
#include "engine/std.h"

// Shows what the last season of the Vimbrel league has brought. Answers when that is closed, and at once when nothing
// is due.
class VimbrelRewardAssist {
 public:
  static void Open(std::function<void(bool isReward)>);
};
