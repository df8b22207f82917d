// What a failing reply of the game server shows in the running game, and how the player gets on from there.
#include "app/popups/popup.h"
#include "app/restart.h"
#include "app/texts/locale.h"
#include "net/commands/store.h"
#include "tests/app/started_game.h"

namespace {

struct ServerFailures : StartedGame {
  std::string answers;

  ServerFailures() { becomePlayer(); }
  ~ServerFailures() override { Client::accessToken = ""; }

  void buy() {
    Store::buyHeadphone([this](const Handle& reply, const auto&) { answers += fmt::format("{} ", reply->code()); }, 1);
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
    server.fault("Store.buyHeadphone", c.fault);
    buy();
    ASSERT_TRUE(game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); }, 30)) << c.fault;
    game.run(0.2);
    auto text = LocaleControl::GetString(c.message);
    EXPECT_FALSE(text.empty()) << c.message;
    EXPECT_TRUE(Popup::Focused()->GetMessageString().starts_with(text)) << c.fault << ": " << game.dump("contentsBase");
    game.tap("btnOk");
    game.runUntil([&] { return Restart::IsRestarting() || !answers.empty(); });
    if (Restart::IsRestarting()) answers += "starts over ";
    EXPECT_EQ(answers, c.after) << c.fault;
    game.runUntil([] { return !Restart::IsRestarting() && IsSettled() && NetworkControl::IsDone(); });
    becomePlayer();
  }
}
