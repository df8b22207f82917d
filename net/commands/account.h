#pragma once
#include "net/commands/command.h"

// The player's account and profile.
class Account : public ICommand {
 public:
  // Tells the server that a renewed access token counts from now on, then uses it. With no token to apply, `callback`
  // runs at once, without a handle.
  static void ApplyAccessToken(std::function<void(Handle)> callback);
};
