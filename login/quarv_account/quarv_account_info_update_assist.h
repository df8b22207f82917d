#pragma once
#include "engine/std.h"

// What the maker's account service may mail to the player, and a new password there.
class QuarvAccountInfoUpdateAssist {
 public:
  static void Open(std::function<void()> done);
};
