#pragma once
#include "engine/std.h"

// The player writes what others read on the own card.
class ChangeStatusMessageAssist {
 public:
  static void Open(std::string currentMsg, std::function<void()> closed);
};
