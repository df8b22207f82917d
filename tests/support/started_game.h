#pragma once
#include "app/scenes/screens/stand_in_scene.h"
#include "net/client.h"
#include "net/network_control.h"
#include "server/standin.h"
#include "tests/support/test.h"

struct WithServer {  // it outlives the game that asks it
  explicit WithServer(const standin::Options& options)
      : own_(std::make_unique<standin::Server>(options)), server(*own_) {}
  explicit WithServer(standin::Server& other) : server(other) {}

 private:
  std::unique_ptr<standin::Server> own_;

 public:
  standin::Server& server;
};

// The real game, started against the stand-in server, at its first scene, which waits there.
class GameWithServer : public WithServer, StandInStart, public Headless {
 public:
  using SCENE_TYPE = SceneControl::SCENE_TYPE;

  explicit GameWithServer(const standin::Options& options = {}) : WithServer(options) { start(); }
  // On a device that has played before.
  GameWithServer(standin::Server& other, const std::filesystem::path& home)
      : WithServer(other), Headless({.home = home}) {
    start();
  }

  void start() {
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
  // Waits for the code that an operation answers with; 0 when it doesn't.
  int32_t answerOf(const std::function<void(std::function<void(int32_t)>)>& ask) {
    auto answer = std::make_shared<int32_t>(0);
    ask([answer](int32_t result) { *answer = result; });
    runUntil([&] { return *answer != 0; });
    return *answer;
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
