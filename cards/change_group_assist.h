#pragma once
#include "engine/std.h"

// The player chooses a group of artists.
class ChangeGroupAssist {
 public:
  static void Open(bool isCancellable, std::function<void(bool isOk, int32_t groupCode)>);
};
