// The real client against the stand-in server.
#include "foundation/task_manager.h"
#include "net/error_router.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "server/standin.h"
#include "tests/net/every_command.h"
#include "tests/net/kept_ports.h"
#include "tests/support/test.h"

namespace {

// Members go away in reverse order after the destructor's body, so the control is closed while the
// server, the game and the ports are still there. What happens is added to one string, which lets
// a test check the order as well.
struct Online : testing::Test {
  standin::Server server;
  Headless game;
  KeptPorts ports;
  std::string heard;
  std::vector<NetPorts::Answer> popups;

  Online() {
    mapAddress(standin::homeAddress, server.address());
    Object::create("Game")->add<CoroutineTaskManager>();
    // The popup's answer is kept, not called: the failed request waits until close() presses a
    // button.
    ports.port(NetPorts::OpenNetworkFailedPopup) = [this](int32_t code, const NetPorts::Answer& answer) {
      heard += fmt::format("popup {} ", code);
      popups.push_back(answer);
    };
    ports.port(NetPorts::OpenNetworkIrreducibleFailedPopup) = [this](int32_t code, const NetPorts::Answer&) {
      heard += fmt::format("end {} ", code);
    };
    // The new token must be in place before done(1000) lets the client go on. The lookup needs an
    // existing player, so a test that gets here calls becomePlayer first.
    ports.port(NetPorts::UpdateAccessToken) = [this](const std::function<void(int32_t)>& done) {
      heard += "sign-in ";
      server.run(
          [](standin::World& world) { Client::accessToken = world.players.find(Client::userObjectID())->newToken(); });
      done(1000);
    };
    NetworkControl::Open();
    game.runUntil(&NetworkControl::IsDone);
  }
  ~Online() override {
    NetworkControl::Close();
    // The token outlives the fixture, and the next test must start signed out.
    Client::accessToken = "";
  }

  void becomePlayer() {
    server.run([](standin::World& world) {
      auto& player = world.players.add();
      Client::setUserObjectID(player.objectID);
      Client::accessToken = Client::accessTokenNext = player.newToken();
    });
    Client::isRefreshAccessToken = true;  // as after a sign-in
  }
  void settle(double seconds = 0.5) { game.run(seconds); }
  void close(bool isOk) {
    // The list is emptied before the answer is called, since the call may bring up a new popup
    // that has to be kept. at(0) throws when no popup was shown.
    auto answer = std::exchange(popups, {}).at(0);
    answer(isOk);
    settle();
  }
};

}  // namespace

TEST_F(Online, start) {
  EXPECT_TRUE(NetworkControl::IsValid());
  EXPECT_EQ(NetworkControl::ServerState(), NetworkControl::Online);
  server.run([](standin::World& world) { EXPECT_NEAR(double(TimeControl::RealTimeMs()), double(world.now()), 2000); });
  EXPECT_TRUE(game.errors().empty());
}

// Both sides were written from the server's description, each by itself.
TEST_F(Online, everyCommandFitsTheCatalogue) {
  becomePlayer();
  server.run([](standin::World& world) { world.forgetHandlers(); });  // no card, play or purchase has these numbers
  EveryCommand all;
  int answers = 0;
  all.answered = [&](const Handle&, bool) { ++answers; };
  std::set<std::string> names;
  for (auto& call : all.calls) {
    int before = answers;
    call();
    settle(0.1);
    auto last = server.log().back().what;
    // The comparison counts as 1 or 0: a command calls back once, but savePlayTime not at all.
    EXPECT_EQ(answers - before, last != "Account.savePlayTime") << last;
    EXPECT_EQ(std::exchange(heard, ""), "") << last;
  }
  for (auto& seen : server.log()) {
    EXPECT_FALSE(seen.overlaps) << seen.what;
    // Entries that start with a slash are no commands and stay out of the comparison with the
    // catalogue.
    if (!seen.what.starts_with('/')) names.insert(seen.what);
  }
  EXPECT_EQ(UnlikeCatalogue(names), std::vector<std::string>());
}

TEST_F(Online, whatEachFaultLooksLike) {
  becomePlayer();
  // With a popup, the caller hears nothing until OK is pressed; the request then goes out again
  // and gives 1000. The purchases of both tries are added up, so 1 also means that the second try
  // bought nothing twice. "garble json" shows the other side: the caller gets 0, yet the purchase
  // was made.
  struct Case {
    const char* fault;
    const char* heard;  // by the player and the caller
    const char* after;  // OK was pressed
    int bought;         // in the end
  } cases[] = {
      {"lost",           "popup -30002 ", "1000 ", 1},
      {"refused",        "popup -30002 ", "1000 ", 1},
      {"hang",           "popup -32003 ", "1000 ", 1},
      {"delay 25000",    "popup -32003 ", "1000 ", 1},
      {"delay 3000",     "1000 ",         nullptr, 1},
      {"http 503",       "popup -30002 ", "1000 ", 1},
      {"http 503 sorry", "popup -32003 ", "1000 ", 1},
      {"cut 0",          "popup -30002 ", "1000 ", 1},
      {"cut 10",         "popup -32003 ", "1000 ", 1},
      {"code -1004",     "popup -1004 ",  "1000 ", 1},
      {"code -6004",     "-6004 ",        nullptr, 0},
      {"code -6005",     "end -6005 ",    nullptr, 0},
      {"garble json",    "0 ",            nullptr, 1},
      {"garble null",    "0 ",            nullptr, 1},
      {"expire",         "sign-in 1000 ", nullptr, 1},
  };
  int bought = 0;
  server.on("Store", "buyHeadphone", [&](auto&, auto&, auto&) { ++bought; });
  for (auto& c : cases) {
    heard = "";
    bought = 0;
    server.fault("Store.buyHeadphone", c.fault);
    Store::buyHeadphone([this](const Handle& reply, const auto&) { heard += fmt::format("{} ", reply->code()); }, 1);
    // Longer than the client waits for a server that hangs, but shorter than the delay of 25000
    // ms, so that case too is heard as a timeout and not as a late answer.
    settle(22);
    EXPECT_EQ(std::exchange(heard, ""), c.heard) << c.fault;
    // Without a popup there is nothing to press, and close() would throw.
    if (c.after) {
      close(true);
      EXPECT_EQ(heard, c.after) << c.fault;
    }
    Client::pause(false);
    EXPECT_EQ(bought, c.bought) << c.fault;
  }
}

// A kept connection that closes without an answer: the library must not send the request again by itself.
TEST_F(Online, aLostPurchaseIsMadeOnce) {
  becomePlayer();
  int bought = 0;
  server.on("Store", "buyHeadphone", [&](auto&, auto&, auto&) { ++bought; });
  server.fault("Store.buyHeadphone", "lost");
  Store::buyHeadphone([this](const Handle& reply, const auto&) { heard += std::to_string(reply->code()); }, 1);
  settle();
  EXPECT_EQ(heard, "popup -30002 ");
  // The stored answer comes all the same.
  server.run([id = Client::userObjectID()](standin::World& world) { world.players.find(id)->endTokens(); });
  close(true);
  // The text was not cleared, so this also proves that no second popup came.
  EXPECT_EQ(heard, "popup -30002 1000");
  EXPECT_EQ(bought, 1);
}

TEST(OnlineTour, startsAndPlays) { Tour::run("net"); }
