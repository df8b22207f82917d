#pragma once
#include "net/time_control.h"
#include "tests/support/started_game.h"

// Moves the clock of the server, and with it that of the game.
inline void moveClock(GameWithServer& game, std::chrono::milliseconds by) {
  game.server.run([&](standin::World& world) { world.settings.clockAheadMs += by.count(); });
  bool isKnown = false;
  TimeControl::Open([&](auto&&) { isKnown = true; });
  game.runUntil([&] { return isKnown; });
  game.step();
}
