#pragma once
#include "net/time_control.h"
#include "tests/support/started_game.h"

// Moves the clock of the server, and with it that of the game.
inline void moveClock(GameWithServer& game, std::chrono::milliseconds by) {
  game.server.run([&](standin::World& world) { world.settings.clockAheadMs += by.count(); });
  auto isKnown = std::make_shared<bool>(false);  // without a network the answer comes long after the wait
  TimeControl::Open([isKnown](auto&&) { *isKnown = true; });
  game.runUntil([&] { return *isKnown; });
  game.step();
}

// The next time that the server's clock says so.
inline void moveTo(GameWithServer& game, int hour, int minute = 0, int second = 0) {
  using namespace std::chrono_literals;
  auto now = TimeControl::CurrentTime();
  auto then = now.Date() + std::chrono::seconds(3600 * hour + 60 * minute + second);
  moveClock(game, std::chrono::duration_cast<std::chrono::milliseconds>((then > now ? then : then + 24h) - now));
}
