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
  const std::pair<int, std::string> refusals[] = {
      {-3127, "ErrorCode - -3127"},
      {-3119, LocaleControl::GetString(1019, LocaleType::Message)}, // nothing is there to renew the token with
  };
  for (auto& [code, message] : refusals) {
    game.server.fault("Account.disconnectQuarvSSO", fmt::format("code {}", code));
    std::optional<bool> ended;
    DisconnectQuarvAccount([&](bool isOk) { ended = isOk; });
    ASSERT_TRUE(game.runUntil([] { return bool(Popup::Focused()); }));
    game.run(0.5);
    EXPECT_FALSE(ended);
    EXPECT_NE(Popup::Focused()->GetMessageString().find(message), std::string::npos) << code;
    Popup::Focused()->OnOk();
    game.run(0.5);
    EXPECT_EQ(ended, false);
    EXPECT_TRUE(IsQuarvAccount());
  }

  EXPECT_EQ(game.answerOf([](Done done) { DisconnectQuarvAccount(Coded(done)); }), 1000);
  EXPECT_TRUE(IsGuest());
  EXPECT_EQ(game.signIn(), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Ari");
}

// A device dies before the server got a request, or before the answer was here. Its next start reaches the same player,
// or begins a new one when nobody has played yet.
TEST(AccountLink, deviceDies) {
  constexpr auto create = [] {
    CreateAuthentication(GUEST, NONE, "", "Ari", LocaleControl::LanguageCode(), [](auto) {});
  };
  constexpr auto enter = [] { LoginAuto([](auto&&...) {}); };
  constexpr auto link = [] { ConnectSNS(GOOGLE, "ari", "ari", [](auto) {}); };
  constexpr auto unlink = [] { DisconnectSNS([](bool) {}); };
  constexpr auto join = [] { ChangeAuth(MEMBERSHIP, NONE, "ari@example.com", "abcdef", [](auto&&...) {}); };
  enum Account { Nobody, Guest, Linked };
  struct Case {
    Account account;
    void (*begin)();
    const char *command, *fault, *player;
  } cases[] = {
      {Nobody, create, "Account.createAuthentication", "lost",    "Cleo"},
      {Nobody, create, "Account.createAccount",        "refused", "Cleo"},
      {Nobody, create, "Account.createAccount",        "lost",    "Ari" },
      {Guest,  enter,  "Account.login",                "lost",    "Ari" },
      {Guest,  link,   "Account.connectSNS",           "lost",    "Ari" },
      {Guest,  join,   "Account.changeAuthentication", "lost",    "Ari" },
      {Linked, unlink, "Account.disconnectSNSBegin",   "lost",    "Ari" },
      {Linked, unlink, "Account.disconnectSNSConfirm", "refused", "Ari" },
      {Linked, unlink, "Account.disconnectSNSConfirm", "lost",    "Ari" },
  };
  auto start = [](AccountGame& game) {  // a platform gives a token for the same account
    return IsGoogle() ? game.signIn(GOOGLE, AccountGame::google(AccountCode()), true) : game.signIn();
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.command, c.fault));
    standin::Server server({.content = DemoTables::folder()});
    Folder device;
    {
      AccountGame game(server, device.path / "home");
      if (c.account != Nobody) {
        ASSERT_EQ(game.create("Ari"), 1000);
        ASSERT_EQ(start(game), 1000);
      }
      if (c.account == Linked) {
        ASSERT_EQ(game.answerOf([](Done done) { ConnectSNS(GOOGLE, "ari", "ari", done); }), 1000);
        ASSERT_EQ(start(game), 1000);
      }
      server.fault(c.command, c.fault, 0);
      auto before = game.requests(c.command);
      c.begin();
      ASSERT_TRUE(game.runUntil([&] { return game.requests(c.command) > before; }));
      game.run(0.2);
      std::filesystem::copy(device.path / "home", device.path / "dead", std::filesystem::copy_options::recursive);
    }
    server.mend();
    AccountGame game(server, device.path / "dead");
    if (start(game) != 1000) {
      ASSERT_EQ(game.create("Cleo"), 1000);
      ASSERT_EQ(start(game), 1000);
    }
    EXPECT_EQ(UserControl::Nickname(), c.player);
  }
}
