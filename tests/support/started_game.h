#pragma once
#include "app/scenes/scene_control.h"
#include "net/client.h"
#include "net/network_control.h"
#include "server/standin.h"
#include "tests/support/test.h"

struct WithServer {  // it outlives the game that asks it
  standin::Server server;
  explicit WithServer(const standin::Options& options) : server(options) {}
};

// The real game, started against the stand-in server, at its first scene.
class GameWithServer : public WithServer, public Headless {
 public:
  using SCENE_TYPE = SceneControl::SCENE_TYPE;

  explicit GameWithServer(const standin::Options& options = {}) : WithServer(options) {
    Client::accessToken = Client::accessTokenNext = "";  // of the test before: this server doesn't know it
    Client::isRefreshAccessToken = false;
    mapAddress(standin::homeAddress, server.address());
    Scenes::loadNow("Game");
    runUntil([] { return IsSettled() && NetworkControl::IsDone(); });
  }

  static bool IsSettled() { return SceneControl::SceneInstance() && !SceneControl::IsSceneChanging(); }
  void openScene(SCENE_TYPE type) {
    SceneControl::OpenScene(type);
    ASSERT_TRUE(runUntil(&IsSettled)) << ToString(type);
  }
  void becomePlayer() {  // as after a sign-in
    server.run([](standin::World& world) {
      auto& player = world.players.add();
      Client::setUserObjectID(player.objectID);
      Client::accessToken = Client::accessTokenNext = player.newToken();
    });
    Client::isRefreshAccessToken = true;
  }
};
