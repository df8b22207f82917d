// Signing in with what is stored, with an outside platform, and again when the game token has expired.
#include "login/account_link.h"
#include "login/rules/login_codes.h"
#include "net/commands/mission.h"
#include "tests/login/account_game.h"
#include "tests/support/log_lines.h"

using namespace LoginControl;
using enum AuthProvider;
using enum SNSPlatformType;

TEST(SignIn, withoutAnAccount) {
  AccountGame game;
  LogLines log;
  EXPECT_EQ(game.signIn(), -1000);
  EXPECT_EQ(game.requests("Account.login"), 0);
  EXPECT_EQ(log.lines, std::vector<std::string>{"QUARV: BAD_LOGIC:AUTH_NOT_FOUND"});
}

// What a refusal leads to: the answer, and whether the account is there at the next start.
TEST(SignIn, refused) {
  AccountGame game;
  ASSERT_EQ(game.create("Ari"), 1000);
  const auto account = AccountCode(), secret = LoginAccessToken();
  struct Case {
    bool isAutoLogin;
    const char* reply;
    int32_t answer;
    bool isKept;
  } cases[] = {
      {true,  "code -3001",                                 -5002, false},
      {true,  "code -3008",                                 -5002, false},
      {true,  "code -3002",                                 -3002, true },
      {true,  "code -5002",                                 -5002, true },
      {true,  "code -5105",                                 -5105, true },
      {true,  R"(code 1000 {"result":{"authObjectID":9}})", -1000, true }, // without a player
      {false, "code -3001",                                 -5002, true },
      {false, "code -3008",                                 -5002, true },
      {false, "code -3002",                                 -3002, true },
      {false, R"(code 1000 {"result":{"authObjectID":9}})", -1000, true },
  };
  for (auto& c : cases) {
    SetupAccount(GUEST, NONE, account, secret);
    SetAuthObjectId(42);
    game.server.fault("Account.login", c.reply);
    EXPECT_EQ(game.answerOf([&](auto done) {
      Login(GUEST, NONE, account, secret, c.isAutoLogin, [done](int32_t result, auto&&) { done(result); });
    }),
              c.answer)
        << c.reply;
    EXPECT_EQ(AccountCode() + LoginAccessToken(), c.isKept ? account + secret : "") << c.reply;
    EXPECT_EQ(AuthObjectId(), !c.isKept || c.answer == -5002 && std::string(c.reply) == "code -5002" ? 0 : 42);
    EXPECT_FALSE(UserControl::IsOpened());
  }
  SetupAccount(GUEST, NONE, account, secret);
  EXPECT_EQ(game.signIn(), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Ari");
  EXPECT_NE(AuthObjectId(), 0);
}

TEST(SignIn, afterARefusalByAPlatform) {
  using enum AfterRefusal;
  struct Case {
    int32_t from, to;
    AfterRefusal next;
  } cases[] = {
      {-3100, -3102, NoAccount    },
      {-3103, -3103, GoogleAgain  },
      {-3104, -3104, Finish       },
      {-3105, -3105, NoAccount    },
      {-3106, -3107, FacebookAgain},
      {-3108, -3117, AppleAgain   },
      {-3118, -3119, MakersRenewal},
      {-3120, -3120, MakersFailed },
      {-3121, -3121, Finish       },
      {-5002, -5002, Finish       },
  };
  for (auto& c : cases)
    for (int32_t code = c.from; code >= c.to; --code) EXPECT_EQ(AfterLoginSNS(code), c.next) << code;
}

TEST(SignIn, byPlatform) {
  AccountGame game;
  ASSERT_EQ(game.answerOf([&](auto done) {
    CreateAuthentication(GUEST, GOOGLE, "mina@example.com", "Mina", LocaleControl::LanguageCode(), done);
  }),
            1000);
  EXPECT_TRUE(IsGoogle() && IsCreatedNow());
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("")), -31003);  // nobody signed in there
  EXPECT_EQ(game.requests("Account.loginSNS"), 0);

  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("mina@example.com")), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Mina");
  EXPECT_EQ(AccountCode() + " " + LoginAccessToken(), "mina@example.com mina@example.com");
  EXPECT_FALSE(IsCreatedNow());

  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("ari@example.com")), -5002);  // has no player yet
  EXPECT_EQ(AccountCode(), "mina@example.com");
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("mina-bad")), -3102);
  EXPECT_EQ(AccountCode(), "mina@example.com");
  EXPECT_TRUE(UserControl::IsOpened());
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("mina-bad"), true), -3102);  // nobody could repeat that
  EXPECT_FALSE(IsAccountExists() || UserControl::IsOpened());
}

// Requests that wait while the game token expires all get their answer, after one sign-in.
TEST(SignIn, expiredGameToken) {
  AccountGame game;
  ASSERT_EQ(game.create("Ari"), 1000);
  ASSERT_EQ(game.signIn(), 1000);
  auto player = UserControl::ObjectID();
  auto test = [&](std::string_view command) {
    auto before = game.requests(command);
    game.server.run([&](auto& world) { world.players.find(player)->endTokens(); });
    std::vector<int32_t> answers;
    for (int i = 0; i < 5; ++i)
      Mission::getMissionList([&](const Handle& reply, auto&&) { answers.push_back(reply->code()); });
    game.runUntil([&] { return answers.size() == 5; });
    EXPECT_EQ(answers, std::vector<int32_t>(5, 1000)) << command;
    EXPECT_EQ(game.requests(command) - before, 1);
    EXPECT_EQ(UserControl::ObjectID(), player);
  };
  test("Account.login");  // a guest

  EXPECT_EQ(game.answerOf([](auto done) {
    ChangeAuth(MEMBERSHIP, NONE, "ari@example.com", "abcdef", [done](int32_t result, auto&&) { done(result); });
  }),
            1000);
  test("Account.login");  // a member

  EXPECT_EQ(game.answerOf([](auto done) { ConnectSNS(FACEBOOK, "ari", "ari", done); }), 1000);
  test("Account.loginSNS");  // a linked account

  // When nobody is let in again, the player is signed out, and the account stays.
  game.server.fault("Account.loginSNS", "code -3106");
  std::vector<int32_t> answers;
  UpdateAccessToken([&](int32_t result) { answers.push_back(result); });
  UpdateAccessToken([&](int32_t result) { answers.push_back(result); });
  game.runUntil([&] { return answers.size() == 2; });
  EXPECT_EQ(answers, std::vector<int32_t>(2, -1000));
  EXPECT_FALSE(UserControl::IsOpened());
  EXPECT_TRUE(IsFacebook() && IsAccountExists());
  UpdateAccessToken([&](int32_t result) { answers.push_back(result); });  // nobody to renew it for
  EXPECT_EQ(answers.size(), 3u);
}
