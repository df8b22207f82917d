#pragma once
#include "engine/std.h"

// Deletes the player's account, once the player has proved who asks.
class LeaveAssist {
 public:
  static void Open(bool isMember, std::function<void(bool isOk)>);
};
