#pragma once
#include "engine/std.h"

// The player looks for others by their names.
class InfoUserSearchAssist {
 public:
  static void Open(std::function<void(bool isChangeScene)> closed);  // true: somebody's card led to another screen
};
