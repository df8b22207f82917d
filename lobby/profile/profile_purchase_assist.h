#pragma once
#include "engine/std.h"

// The player buys a picture.
class ProfilePurchaseAssist {
 public:
  // `exit`: the player has seen enough, and wants to leave the pictures.
  using CompleteCallback = std::function<void(bool success, bool exit)>;
  static void Open(int32_t profileCode, CompleteCallback);
};
