#pragma once
#include "engine/std.h"

// The player takes another name, for a ticket or for diamonds.
class ChangeNicknameAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk, const std::string& nickname)>;  // the present one
  static void Open(std::string nickname, CompleteCallback);
};
