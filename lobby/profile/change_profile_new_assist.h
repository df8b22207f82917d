#pragma once
#include "engine/std.h"

// The player chooses a picture of a group's artists, or buys one. New players choose a background for the lobby, too.
class ChangeProfileNewAssist {
 public:
  // `exit`: whoever opened it closes, too. `groupCode`: whose picture the player has now; -1: nothing has changed.
  using CompleteCallback = std::function<void(bool exit, int32_t groupCode)>;
  static void Open(int32_t groupCode, bool isCancelable, CompleteCallback);
};
