// Signing in with what is stored, with an outside platform, and again when the game token has expired.
#include "device/kits/stand_ins.h"
#include "login/account_link.h"
#include "login/google_sign_in_control.h"
#include "login/rules/login_codes.h"
#include "net/commands/mission.h"
#include "tests/login/account_game.h"
#include "tests/support/log_lines.h"

using namespace LoginControl;
using enum AuthProvider;
using enum SNSPlatformType;

// With nothing stored the sign-in ends on the device: it answers -1000, sends no request and
// leaves one line in the log.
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
  // The codes -3001 and -3008 both come out as -5002, but they erase the account only in an
  // automatic login. A success without a player counts as a failure, -1000, and keeps the account.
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
    // An earlier case may have erased the account, so it is stored again before each one.
    SetupAccount(GUEST, NONE, account, secret);
    // A mark that shows whether the login touched the stored id.
    SetAuthObjectId(42);
    game.server.fault("Account.login", c.reply);
    EXPECT_EQ(game.answerOf([&](auto done) {
      Login(GUEST, NONE, account, secret, c.isAutoLogin, [done](int32_t result, auto&&) { done(result); });
    }),
              c.answer)
        << c.reply;
    EXPECT_EQ(AccountCode() + LoginAccessToken(), c.isKept ? account + secret : "") << c.reply;
    // The id goes to 0 when the account is erased, and also when the server itself replies -5002,
    // although the account is then kept. In a login that is not automatic, -3001 gives -5002 as
    // well but leaves 42. The 9 of a reply without a player is not stored either.
    EXPECT_EQ(AuthObjectId(), !c.isKept || c.answer == -5002 && std::string(c.reply) == "code -5002" ? 0 : 42);
    EXPECT_FALSE(UserControl::IsOpened());
  }
  // The faults changed nothing on the server: with the same code and secret the real login
  // succeeds.
  SetupAccount(GUEST, NONE, account, secret);
  EXPECT_EQ(game.signIn(), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Ari");
  EXPECT_NE(AuthObjectId(), 0);
}

TEST(SignIn, afterARefusalByAPlatform) {
  using enum AfterRefusal;
  struct Case {
    // Both ends are included and counted downwards, so from must not be below to: -3106 to -3107
    // checks -3106 and -3107.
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

// Follows one stored Google account through sign-ins with other identities and shows which
// refusals leave it alone.
TEST(SignIn, byPlatform) {
  AccountGame game;
  ASSERT_EQ(game.answerOf([&](auto done) {
    CreateAuthentication(GUEST, GOOGLE, "mina@example.com", "Mina", LocaleControl::LanguageCode(), done);
  }),
            1000);
  EXPECT_TRUE(IsGoogle() && IsCreatedNow());
  // An empty identity is turned down on the device with a code of its own, before any request is
  // sent.
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("")), -31003);  // nobody signed in there
  EXPECT_EQ(game.requests("Account.loginSNS"), 0);

  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("mina@example.com")), 1000);
  EXPECT_EQ(UserControl::Nickname(), "Mina");
  EXPECT_EQ(AccountCode() + " " + LoginAccessToken(), "mina@example.com mina@example.com");
  EXPECT_FALSE(IsCreatedNow());

  // A valid identity without a player is refused, and the account stored before must not be
  // replaced by it.
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("ari@example.com")), -5002);  // has no player yet
  EXPECT_EQ(AccountCode(), "mina@example.com");
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("mina-bad")), -3102);
  EXPECT_EQ(AccountCode(), "mina@example.com");
  EXPECT_TRUE(UserControl::IsOpened());
  // The same refusal as above, but with the last argument true it erases the account and closes
  // the player's session.
  EXPECT_EQ(game.signIn(GOOGLE, AccountGame::google("mina-bad"), true), -3102);  // nobody could repeat that
  EXPECT_FALSE(IsAccountExists() || UserControl::IsOpened());
}

// A token that the server refuses is replaced by a new sign-in there, for which the player is asked.
TEST(SignIn, refusedTokens) {
  // The requests are those of a single sign-in: 2 means the refused one and its repetition with a
  // new token, 1 that nothing was repeated. A missing profile does not prevent the repetition,
  // whereas a failed login at the platform ends in -1000.
  struct Case {
    SNSPlatformType platform;
    const char *code, *standIn;  // the second: what happens when the player is asked
    int32_t answer;
    int requests;
  } cases[] = {
      {GOOGLE,   "code -3103", "player@example.com", 1000,  2},
      {GOOGLE,   "code -3102", "player@example.com", -3102, 1},
      {FACEBOOK, "code -3106", "player@example.com", 1000,  2},
      {FACEBOOK, "code -3107", "noProfile",          1000,  2},
      {FACEBOOK, "code -3106", "fail",               -1000, 1},
      {FACEBOOK, "code -3105", "player@example.com", -3105, 1},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", c.code, c.standIn));
    AccountGame game;
    auto name = c.platform == GOOGLE ? "google" : "facebook";
    // Removes the manner of the previous case, so that creating the account here is not affected
    // by it.
    StandIns::Clear();
    ASSERT_EQ(game.answerOf([&](auto done) {
      CreateAuthentication(GUEST, c.platform, "player@example.com", "Mina", LocaleControl::LanguageCode(), done);
    }),
              1000);
    EXPECT_EQ(game.signIn(), c.platform == GOOGLE ? -1000 : 1000);  // Google asks nobody at the start of the game
    if (c.platform == GOOGLE) {
      // For Google the player has to sign in once by hand, and that result is passed on; the
      // Facebook account was already let in above.
      std::optional<SNSLoginResult> result;
      GoogleSignInControl::OnSignIn([&](const auto& signedIn) { result = signedIn; });
      ASSERT_TRUE(game.runUntil([&] { return result.has_value(); }));
      ASSERT_EQ(game.signIn(GOOGLE, *result), 1000);
    }

    // Signing in above has sent such requests already, so only the difference counts.
    auto before = game.requests("Account.loginSNS");
    // Set after the preparations, so that it applies to the sign-in that follows the refusal. The
    // fault below hits one request; the repetition gets through, which is how 1000 comes with 2
    // requests.
    StandIns::Set(name, c.standIn);
    game.server.fault("Account.loginSNS", c.code);
    EXPECT_EQ(game.signIn(), c.answer);
    EXPECT_EQ(game.requests("Account.loginSNS") - before, c.requests);
    // Of the answers in the table, 1000 and -1000 lie above -2000 and keep the account; -3102 and
    // -3105 erase it.
    EXPECT_EQ(IsAccountExists(), c.answer > -2000);  // nobody could repeat the others
  }
  StandIns::Clear();
}

// Requests that wait while the game token expires are all carried out after one sign-in, in their order.
TEST(SignIn, expiredGameToken) {
  AccountGame game;
  ASSERT_EQ(game.create("Ari"), 1000);
  ASSERT_EQ(game.signIn(), 1000);
  auto player = UserControl::ObjectID();
  // Ends the tokens on the server and then sends five requests at once. The given command is the
  // sign-in expected for the kind of account, and it may be sent once, not five times.
  auto test = [&](std::string_view command) {
    auto before = game.requests(command);
    game.server.run([&](auto& world) { world.players.find(player)->endTokens(); });
    std::vector<int32_t> answers;
    // Each reply adds its own number, so the list shows both that all five succeeded and that
    // their order was kept.
    for (int i = 0; i < 5; ++i)
      Mission::getMissionList([&, i](const Handle& reply, auto&&) { answers.push_back(reply->isSucceed() ? i : -1); });
    game.runUntil([&] { return answers.size() == 5; });
    EXPECT_EQ(answers, (std::vector<int32_t>{0, 1, 2, 3, 4})) << command;
    EXPECT_EQ(game.requests(command) - before, 1);
    EXPECT_EQ(UserControl::ObjectID(), player);
  };
  test("Account.login");  // a guest

  EXPECT_EQ(game.answerOf([](auto done) {
    ChangeAuth(MEMBERSHIP, NONE, "ari@example.com", "abcdef", [done](int32_t result, auto&&) { done(result); });
  }),
            1000);
  test("Account.login");  // a member

  // From here on the token is renewed through the platform, so the command that is counted
  // changes.
  EXPECT_EQ(game.answerOf([](auto done) { ConnectSNS(FACEBOOK, "ari", "ari", done); }), 1000);
  test("Account.loginSNS");  // a linked account

  // When nobody is let in again, the player is signed out, and the account stays.
  game.server.fault("Account.loginSNS", "code -3106");
  // Both callers wait for the same renewal, and each must get its failure; one left without an
  // answer would wait forever.
  std::vector<int32_t> answers;
  UpdateAccessToken([&](int32_t result) { answers.push_back(result); });
  UpdateAccessToken([&](int32_t result) { answers.push_back(result); });
  game.runUntil([&] { return answers.size() == 2; });
  EXPECT_EQ(answers, std::vector<int32_t>(2, -1000));
  EXPECT_FALSE(UserControl::IsOpened());
  EXPECT_TRUE(IsFacebook() && IsAccountExists());
  // With nobody signed in the answer comes inside the call, so the count is checked without
  // running the game.
  UpdateAccessToken([&](int32_t result) { answers.push_back(result); });  // nobody to renew it for
  EXPECT_EQ(answers.size(), 3u);
}
