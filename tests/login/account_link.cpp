// Other ways into the player's account, and a device that dies on the way.
#include "login/account_link.h"

#include "app/popups/popup.h"
#include "tests/login/account_game.h"
#include "tests/support/folder.h"

using namespace LoginControl;
using enum AuthProvider;
using enum SNSPlatformType;

namespace {

using Done = std::function<void(int32_t result)>;

std::function<void(bool)> Coded(Done done) {
  return [done](bool isOk) { done(isOk ? 1000 : -1); };
}

}  // namespace

TEST(AccountLink, membersAndPlatforms) {
  AccountGame game;
  EXPECT_EQ(game.answerOf([](Done done) { ChangeEmail("ari@example.com", "abcdef", done); }), -1000);
  ASSERT_EQ(game.create("Ari"), 1000);
  EXPECT_EQ(game.answerOf([](Done done) { ChangePassword("abcdef", "ghijkl", done); }), -1000);  // never signed in
  EXPECT_EQ(game.requests("Account.changeAuthentication"), 0);
  ASSERT_EQ(game.signIn(), 1000);

  std::vector<RecentProvide> gifts;
  auto become = [&](std::string address) {
    return game.answerOf([&](Done done) {
      ChangeAuth(MEMBERSHIP, NONE, address, "abcdef", [&, done](int32_t result, auto list) {
        gifts = std::move(list);
        done(result);
      });
    });
  };
  auto guest = AccountCode();
  EXPECT_EQ(become("no address"), -3008);
  EXPECT_EQ(AccountCode(), guest);
  EXPECT_EQ(become("ari@example.com"), 1000);
  EXPECT_EQ(gifts.size(), 1u);
  EXPECT_TRUE(IsMembership());

  EXPECT_EQ(game.answerOf([](Done done) { ChangeEmail("ari@example.org", "wrong", done); }), -3002);
  EXPECT_EQ(game.answerOf([](Done done) { ChangeEmail("ari@example.org", "abcdef", done); }), 1000);
  EXPECT_EQ(game.answerOf([](Done done) { ChangePassword("abcdef", "ghijkl", done); }), 1000);
  EXPECT_EQ(AccountCode() + " " + LoginAccessToken(), "ari@example.org ghijkl");
  EXPECT_TRUE(IsMembership());
  EXPECT_EQ(game.signIn(), 1000);

  EXPECT_EQ(game.answerOf([](Done done) { ConnectSNS(GOOGLE, "ari", "ari-bad", done); }), -3102);
  EXPECT_TRUE(IsMembership());
  EXPECT_EQ(game.answerOf([](Done done) { ConnectSNS(GOOGLE, "ari", "ari", done); }), 1000);
  EXPECT_TRUE(IsGoogle());
  game.server.fault("Account.disconnectSNSConfirm", "code -3100");
  EXPECT_EQ(game.answerOf([](Done done) { DisconnectSNS(Coded(done)); }), -1);
  EXPECT_TRUE(IsGoogle());
  EXPECT_EQ(game.answerOf([](Done done) { DisconnectSNS(Coded(done)); }), 1000);
  EXPECT_TRUE(IsGuest());
  EXPECT_EQ(game.signIn(), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Ari");
  EXPECT_EQ(game.answerOf([](Done done) { DeleteAppleToken(Coded(done)); }), -1);
}

// The maker's account: what it can't undo is told, and then answered.
TEST(AccountLink, theMakersAccount) {
  AccountGame game;
  ASSERT_EQ(game.create("Ari"), 1000);
  ASSERT_EQ(game.signIn(), 1000);
  game.server.run([](standin::World& world) {
    world.makerIdentity = [](auto& token) { return standin::Identity{standin::Identity::Good, token}; };
  });
  EXPECT_EQ(game.answerOf([](Done done) { ConnectSNS(QUARV_ACCOUNT, "ari@example.com", "ari", done); }), 1000);
  game.server.fault("Account.disconnectQuarvSSO", "code -3127");
  std::optional<bool> ended;
  DisconnectQuarvAccount([&](bool isOk) { ended = isOk; });
  ASSERT_TRUE(game.runUntil([] { return bool(Popup::Focused()); }));
  game.run(0.5);
  EXPECT_FALSE(ended);
  EXPECT_NE(Popup::Focused()->GetMessageString().find("ErrorCode - -3127"), std::string::npos);
  Popup::Focused()->OnOk();
  game.step();
  EXPECT_EQ(ended, false);
  EXPECT_TRUE(IsQuarvAccount());

  EXPECT_EQ(game.answerOf([](Done done) { DisconnectQuarvAccount(Coded(done)); }), 1000);
  EXPECT_TRUE(IsGuest());
  EXPECT_EQ(game.signIn(), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Ari");
}

// Whichever request a device dies with, before the server got it or before the answer was here, its next start reaches
// the same player.
TEST(AccountLink, deviceDies) {
  enum Account { None, Guest, Linked };
  struct Case {
    Account account;
    std::vector<std::string> commands;
    void (*begin)();
  } cases[] = {
      {None,
       {"Account.createAuthentication", "Account.createAccount"},
       [] { CreateAuthentication(GUEST, NONE, "", "Ari", LocaleControl::LanguageCode(), [](auto) {}); }                             },
      {Guest,  {"Account.login", "CardInventory.getCardList"},                 [] { LoginAuto([](auto&&...) {}); }                  },
      {Guest,  {"Account.connectSNS"},                                         [] { ConnectSNS(GOOGLE, "ari", "ari", [](auto) {}); }},
      {Guest,
       {"Account.changeAuthentication"},
       [] { ChangeAuth(MEMBERSHIP, NONE, "ari@example.com", "abcdef", [](auto&&...) {}); }                                          },
      {Linked, {"Account.disconnectSNSBegin", "Account.disconnectSNSConfirm"}, [] { DisconnectSNS([](bool) {}); }                   },
  };
  auto start = [](AccountGame& game) {  // a platform gives a token for the same account
    return IsGoogle() ? game.signIn(GOOGLE, AccountGame::google(AccountCode()), true) : game.signIn();
  };
  auto prepare = [&](AccountGame& game, Account account) {
    if (account == None) return;
    ASSERT_EQ(game.create("Ari"), 1000);
    ASSERT_EQ(game.signIn(), 1000);
    if (account != Linked) return;
    ASSERT_EQ(game.answerOf([](Done done) { ConnectSNS(GOOGLE, "ari", "ari", done); }), 1000);
    ASSERT_EQ(start(game), 1000);
  };
  for (auto& c : cases)
    for (auto& command : c.commands)
      for (auto kind : {"refused", "lost"}) {
        SCOPED_TRACE(fmt::format("{} {}", command, kind));
        standin::Server server({.content = DemoTables::folder()});
        Folder device;
        int64_t player = -1;
        {
          AccountGame game(server, device.path / "home");
          prepare(game, c.account);
          player = UserControl::ObjectID();
          server.fault(command, kind, 0);
          auto before = game.requests(command);
          c.begin();
          ASSERT_TRUE(game.runUntil([&] { return game.requests(command) > before; }));
          game.run(0.2);
          std::filesystem::copy(device.path / "home", device.path / "dead", std::filesystem::copy_options::recursive);
        }
        server.mend();
        AccountGame game(server, device.path / "dead");
        auto result = start(game);
        if (c.account != None) {
          EXPECT_EQ(result, 1000);
          EXPECT_EQ(UserControl::ObjectID(), player);
        } else if (result != 1000) {  // nobody has played yet: a new player begins
          EXPECT_EQ(game.create("Cleo"), 1000);
          EXPECT_EQ(game.signIn(), 1000);
        }
      }
}
