#pragma once
#include "engine/engine.h"

// The ways to sign in, in the order of their rows.
enum class LOGIN_INDEX : int32_t { Membership, Google, Guest, Facebook, Apple, QuarvAccount, None };

// Lets the player choose how to sign in.
class TitleLoginAssist {
 public:
  // Answers once: None when the choice was closed.
  static void Open(std::function<void(LOGIN_INDEX)> callback, LOGIN_INDEX toggleIndex);
};
