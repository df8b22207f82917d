#pragma once
#include "engine/std.h"

// A member's new password.
class ChangePasswordAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
};
