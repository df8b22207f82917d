#pragma once
#include "engine/std.h"

// A member's other e-mail address.
class ChangeEmailAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
};
