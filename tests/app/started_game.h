#pragma once
#include "tests/support/started_game.h"

// The same as a fixture.
struct StartedGame : testing::Test {
  using SCENE_TYPE = GameWithServer::SCENE_TYPE;

  GameWithServer game;
  standin::Server& server = game.server;

  static bool IsSettled() { return GameWithServer::IsSettled(); }
  void openScene(SCENE_TYPE type) { game.openScene(type); }
  void becomePlayer() { game.becomePlayer(); }
};
