// The connection to the game server: the real start, a sign-in and a stage against the stand-in server, then the stage
// again with a lost answer and with an expired access token.
#include "engine/drive.h"
#include "foundation/task_manager.h"
#include "net/commands/account.h"
#include "net/commands/game.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "server/standin.h"

namespace {

struct NoChallenge {
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<NoChallenge>({});
    return list;
  }
};

struct Walk {
  Headless& game;
  standin::Server server;
  Authentication guest;

  explicit Walk(Headless& game) : game(game) {
    mapAddress(standin::homeAddress, server.address());
    Object::create("Game")->add<CoroutineTaskManager>();
  }

  template <class Call>
  void ask(const char* what, Call call) {  // and wait for the answer
    Handle answer;
    call([&](const Handle& reply, auto&&...) { answer = reply; });
    if (!game.runUntil([&] { return answer != nullptr; }, 60))
      throw std::runtime_error(std::string(what) + ": no answer");
    fmt::print("  {:<22} {}\n", what, answer->code());
    if (!answer->isSucceed()) throw std::runtime_error(std::string(what) + " failed");
  }

  void start() {
    NetworkControl::Open();
    int shown = -1;
    game.runUntil([&] {
      if (std::exchange(shown, NetworkControl::State()) != NetworkControl::State())
        fmt::print("  {}\n", NetworkControl::NameOf(NetworkControl::State()));
      return NetworkControl::IsDone();
    });
    if (!NetworkControl::IsValid()) throw std::runtime_error("the start failed");
    fmt::print("  the server's time: {}\n", TimeControl::CurrentTime().ToString());
  }

  void signIn(Reply<> done, bool isUpdate) {
    Account::login([done](const Handle& reply, auto&&...) { done(reply); }, guest.provider, guest.userID,
                   guest.localPassword, App::version(), Channel::ANDROID, true, isUpdate, false);
  }

  void play() {
    ask("stage start", [](auto done) { Game::stageStart(done, 1, 0, false); });
    ask("stage complete", [](auto done) { Game::stageComplete<NoChallenge>(done, {.score = 123'456}, "[]"); });
  }
};

void WalkNet(Headless& game) {
  Walk walk(game);
  fmt::print("start\n");
  walk.start();

  fmt::print("a new player\n");
  walk.ask("guest account", [&](auto done) {
    Account::createAuthentication([&walk, done](const Handle& reply, const std::optional<Authentication>& guest) {
      walk.guest = guest.value();
      done(reply);
    });
  });
  walk.ask("account", [&](auto done) {
    Account::createAccount(done, walk.guest.provider, walk.guest.userID, walk.guest.localPassword, "Mina",
                           Language::enUS, Channel::ANDROID);
  });
  walk.ask("sign-in", [&](auto done) { walk.signIn(done, false); });
  walk.play();

  fmt::print("the answer gets lost, the player tries again\n");
  auto popup = NetPorts::OpenNetworkFailedPopup.Exchange([](int32_t code, const NetPorts::Answer& answer) {
    fmt::print("  popup {}\n", code);
    App::runOnMain([answer] { answer(true); });
  });
  walk.server.fault("Game.stageComplete", "lost");
  walk.play();
  NetPorts::OpenNetworkFailedPopup = popup;

  fmt::print("the access token has expired\n");
  auto update = NetPorts::UpdateAccessToken.Exchange([&](const std::function<void(int32_t)>& done) {
    fmt::print("  signing in again\n");
    walk.signIn([done](const Handle& reply) { done(reply->isSucceed() ? 1000 : -1000); }, true);
  });
  walk.server.fault("Game.stageStart", "expire");
  walk.play();
  NetPorts::UpdateAccessToken = update;
  NetworkControl::Close();
}

Tour tour{"net", WalkNet};

}  // namespace
