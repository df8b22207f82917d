#pragma once
#include "engine/std.h"

// Makes a guest a member, with an e-mail address and a password.
class SignUpAssist {
 public:
  static void Open(std::function<void(bool isOk)>);
  static void OpenServerErrorPopup(std::function<void()> closed);
};
