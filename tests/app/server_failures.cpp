// What a failing reply of the game server shows in the running game, and how the player gets on from there.
#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "app/restart.h"
#include "app/texts/locale.h"
#include "net/commands/store.h"
#include "tests/app/recorded_ports.h"
#include "tests/app/started_game.h"

namespace {

struct ServerFailures : StartedGame {
  std::string answers;

  ServerFailures() { becomePlayer(); }
  ~ServerFailures() override { Client::accessToken = ""; }

  void buy() {  // as a store does
    LoadingIndicator::Active();
    Store::buyHeadphone(
        [this](const Handle& reply, const auto&) {
          LoadingIndicator::Complete();
          answers += fmt::format("{} ", reply->code());
        },
        1);
  }
  void awaitPopup() {
    ASSERT_TRUE(game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); }, 30));
    game.step();
  }
};

}  // namespace

TEST_F(ServerFailures, popupsAndTheWayOut) {
  server.on("Store", "buyHeadphone", [](auto&, auto&, auto&) {});
  struct Case {
    const char* fault;
    int32_t message;    // code of the text on display
    const char* after;  // OK
  } cases[] = {
      {"lost",       121303001, "1000 "       },
      {"hang",       121303001, "1000 "       },
      {"code -1004", 121303001, "1000 "       },
      {"code -6005", 121303002, "starts over "},
      {"code -2002", 121503001, "starts over "},
      {"code -3009", 120603001, "starts over "},
      {"code -1008", 122103001, "starts over "},
  };
  for (auto& c : cases) {
    openScene(SCENE_TYPE::Lobby);
    answers = "";
    LoadingIndicator::ActiveTwo();  // stays up, whatever the popup takes away
    server.fault("Store.buyHeadphone", c.fault);
    buy();
    awaitPopup();
    EXPECT_TRUE(LoadingIndicator::IsActive()) << c.fault;
    auto text = LocaleControl::GetString(c.message);
    EXPECT_FALSE(text.empty()) << c.message;
    EXPECT_TRUE(Popup::Focused()->GetMessageString().starts_with(text)) << c.fault << ": " << game.dump("contentsBase");
    game.tap("btnOk");
    game.runUntil([&] { return Restart::IsRestarting() || !answers.empty(); });
    LoadingIndicator::CompleteTwo();
    if (Restart::IsRestarting()) answers += "starts over ";
    EXPECT_EQ(answers, c.after) << c.fault;
    game.runUntil([] { return !Restart::IsRestarting() && IsSettled() && NetworkControl::IsDone(); });
    becomePlayer();
  }
}

// Back from the background, with a clock that was set meanwhile, while the network is bad.
TEST_F(ServerFailures, theTimeIsAskedForAgain) {
  RecordedPorts ports;
  ports.port(NetPorts::IsLogined) = [] { return true; };
  openScene(SCENE_TYPE::Lobby);
  game.setPaused(true);
  game.setDate(Time::unixMs() + 11'000);
  server.fault("Platform.getTimestamp", "lost", 2);
  game.setPaused(false);
  for (int i = 0; i < 2; ++i) {
    awaitPopup();
    game.run(1);  // the indicator stays up, as the scene sleeps
    EXPECT_TRUE(LoadingIndicator::IsActive());
    LoadingIndicator::Active();  // somebody else waits for a request that is held by the popup
    game.step();
    game.tap("btnOk");
    game.run(0.1);
  }
  LoadingIndicator::Complete();
  ASSERT_TRUE(game.runUntil([] { return !LoadingIndicator::IsActive(); }));
  game.tap("Inventory");
  game.runUntil(&IsSettled);
  EXPECT_EQ(SceneControl::SceneId(), SCENE_TYPE::Inventory);
}
