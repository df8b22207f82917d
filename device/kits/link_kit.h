#pragma once
#include "engine/engine.h"

// The service that leads addresses outside the game into it. On this machine the stand-in "link" steers it.
struct LinkKit {
  using Received = Delegate<void(const std::string& link)>;
  static void Listen(Received);  // hears at once, in the next frame, of the link that started the game
  static void StopListening(const Received&);
};
