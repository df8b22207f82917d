#include <thread>

#include "device/kits/stand_ins.h"
#include "login/apple_login_control.h"
#include "login/facebook_control.h"
#include "login/google_sign_in_control.h"
#include "tests/support/test.h"

namespace {

// Answers when the test wants it to.
struct ScriptedGoogle : IGoogleSignInKit {
  // Holds the last configuration received, so that the test can see that SetForceRefresh has
  // reached the kit.
  Configuration configuration;
  // Callbacks of both kinds of sign-in, in the order of the calls. None is removed, so an index
  // stays valid: in the google test 0 is listener a's, 1 is b's and 2 belongs to the call without
  // a listener.
  std::vector<std::function<void(Answer)>> asked;

  void Configure(const Configuration& now) override { configuration = now; }
  void SignIn(std::function<void(Answer)> done) override { asked.push_back(std::move(done)); }
  void SignInSilently(std::function<void(Answer)> done) override { asked.push_back(std::move(done)); }
  void SignOut() override {}
  void Disconnect() override {}
};

struct ScriptedFacebook : IFacebookKit {
  bool isLoggedIn = false;
  // Empty means that the kit answers without any result, which the control must report as a
  // failure and not as a cancellation.
  std::optional<LoginAnswer> login;
  GraphAnswer profile;
  // Counts the queries, which shows whether a second sign-in asks for the profile again or uses
  // what it already has.
  int profileQueries = 0;

  bool IsInitialized() const override { return true; }
  void Init(std::function<void()>, std::function<void(bool)>) override {}
  void ActivateApp() override {}
  bool IsLoggedIn() const override { return isLoggedIn; }
  std::string AccessToken() const override { return "token"; }
  std::string AccessTokenUserId() const override { return "17"; }
  // Calls back before it returns, so the tests can compare the result right after OnSignIn without
  // stepping the game.
  void LogIn(const std::vector<std::string>&, std::function<void(std::optional<LoginAnswer>)> done) override {
    done(login);
  }
  void LogOut() override { isLoggedIn = false; }
  void Graph(const std::string&, std::function<void(GraphAnswer)> done) override {
    ++profileQueries;
    done(profile);
  }
};

struct ScriptedApple : IAppleKit {
  CredentialState state = CredentialState::Authorized;
  // Any text here makes both GetCredentialState and LogIn fail with it; while it is empty, both
  // succeed.
  std::string error;
  std::function<void()> revoked;
  int updates = 0;

  void GetCredentialState(const std::string&, std::function<void(CredentialState)> done, Failed failed) override {
    error.empty() ? done(state) : failed(error);
  }
  void LogIn(std::function<void(Credentials)> done, Failed failed) override {
    if (!error.empty()) return failed(error);
    AppleIdCredential credential;
    credential.user = "ari";
    credential.authorizationCode = {'c', '1'};
    done({.appleId = credential});
  }
  void SetRevoked(std::function<void()> now) override { revoked = std::move(now); }
  void Update() override {
    // The count goes up before the throw, so the failing second call is counted too and the test
    // can expect 2.
    if (++updates == 2) throw std::runtime_error("broken");
  }
};

// Attaches a kit for the length of a scope. The destructor attaches null again, also when a failed
// assertion leaves the test early, so the static control does not carry this kit into the next
// test.
template <class Kit, void (*attach)(Shared<Kit>)>
struct Attached {
  explicit Attached(Shared<Kit> kit) { attach(std::move(kit)); }
  ~Attached() { attach(nullptr); }
};

}  // namespace

// Two sign-ins overlap here. The listener given last replaces the earlier one, so both answers go
// to b and a hears nothing. The two flags are printed without a space: success without
// cancellation reads "truefalse".
TEST(OutsideSignIn, google) {
  Headless game;
  auto kit = std::make_shared<ScriptedGoogle>();
  Attached<IGoogleSignInKit, &AttachGoogleSignInKit> attached(kit);
  std::vector<std::string> told;
  auto listen = [&](std::string who) {
    return [&told, who](const SNSLoginResult& result) {
      auto& google = *result.googleResult;
      told.push_back(fmt::format("{} {}{} {}", who, google.isSuccess, google.isUserCancel, google.idToken));
    };
  };

  GoogleSignInControl::SetForceRefresh(true);
  GoogleSignInControl::OnSignIn(listen("a"));
  GoogleSignInControl::OnSignInSilently(listen("b"));
  EXPECT_TRUE(kit->configuration.forceTokenRefresh);
  EXPECT_TRUE(GoogleSignInControl::IsOpened());
  // The kit answers from another thread. The join makes sure that the answer has been handed over
  // before the next check, so an empty list there means that it waits for the step, not that it is
  // late.
  std::thread([&] { kit->asked[0]({IGoogleSignInKit::Answer::Succeeded, "ari@example.com", "id"}); }).join();
  EXPECT_TRUE(told.empty());  // the callers open popups: they hear it on the main thread
  game.step();
  EXPECT_FALSE(GoogleSignInControl::IsOpened());
  // This answer arrives after the control has closed, and it is still passed on to b.
  kit->asked[1]({IGoogleSignInKit::Answer::Cancelled});
  game.step();
  EXPECT_EQ(told, (std::vector<std::string>{"b truefalse id", "b falsetrue "}));
  // The flag has outlasted a success and a cancellation. After the next round, which ends in a
  // failure, it is off.
  EXPECT_TRUE(GoogleSignInControl::ForceRefresh());

  // Without a listener the answer must still be taken in, as the flag below shows.
  GoogleSignInControl::OnSignIn(nullptr);
  kit->asked[2]({IGoogleSignInKit::Answer::Failed});
  game.step();
  EXPECT_FALSE(GoogleSignInControl::ForceRefresh());
}

TEST(OutsideSignIn, facebook) {
  using Login = IFacebookKit::LoginAnswer;
  // The raw result is what sets this apart from the Login{} of the table: with it the sign-in
  // succeeds, without it the sign-in fails even though no error is given.
  const Login good{.rawResult = "{}"};
  const IFacebookKit::GraphAnswer profile{
      .entries = {{"id", "17"}, {"name", "Ari"}, {"email", "ari@example.com"}}
  };
  // Without a mail address the account falls back to the id, here 17.
  const IFacebookKit::GraphAnswer withoutMail{
      .entries = {{"id", "17"}, {"name", "Ari"}}
  };
  struct Case {
    bool isLoggedIn;
    std::optional<Login> login;
    IFacebookKit::GraphAnswer profile;
    // An empty account leaves a space at the end. A broken profile still gives "true false ",
    // because the login itself succeeded. In the last case the login is empty and yet the sign-in
    // succeeds: a player who is already logged in is not sent through LogIn.
    std::string_view told;  // success, cancel, account
  } cases[] = {
      {false, good,                       profile,             "true false ari@example.com"},
      {false, good,                       withoutMail,         "true false 17"             },
      {false, good,                       {.error = "broken"}, "true false "               },
      {false, Login{.isCancelled = true}, profile,             "false true "               },
      {false, Login{.error = "broken"},   profile,             "false false "              },
      {false, Login{},                    profile,             "false false "              },
      {false, {},                         profile,             "false false "              },
      {true,  {},                         profile,             "true false ari@example.com"},
  };
  for (auto& c : cases) {
    Headless game;
    Scenes::loadNow("Game");  // what was known of the player before goes with it
    auto kit = std::make_shared<ScriptedFacebook>();
    kit->isLoggedIn = c.isLoggedIn;
    kit->login = c.login;
    kit->profile = c.profile;
    Attached<IFacebookKit, &AttachFacebookKit> attached(kit);
    std::string told;
    FacebookControl::OnSignIn([&](const SNSLoginResult& result) {
      auto& facebook = *result.facebookResult;
      told = fmt::format("{} {} {}", facebook.isSuccess, facebook.isCancel, facebook.GetAccount());
    });
    EXPECT_EQ(told, c.told);
    EXPECT_FALSE(FacebookControl::IsOpened());
  }
}

// A failed profile query is kept as the answer. The second sign-in finds a profile that would give
// the account 17, but does not ask for it, so the account stays empty and the count stays at 1.
TEST(OutsideSignIn, failedFacebookProfileStaysUntilRestart) {
  Headless game;
  Scenes::loadNow("Game");
  auto kit = std::make_shared<ScriptedFacebook>();
  kit->isLoggedIn = true;
  kit->profile.error = "broken";
  Attached<IFacebookKit, &AttachFacebookKit> attached(kit);
  // Differs from the expected empty account, so a listener that is never called makes the test
  // fail.
  std::string account = "?";
  auto listen = [&](const SNSLoginResult& result) { account = result.facebookResult->GetAccount(); };
  FacebookControl::OnSignIn(listen);
  kit->profile = {.entries = {{"id", "17"}}};
  FacebookControl::OnSignIn(listen);
  EXPECT_EQ(account, "");
  EXPECT_EQ(kit->profileQueries, 1);
}

// The steps build on each other: not opened, signed in, known to the service, unknown to it,
// updated, and finally closed by an error.
TEST(OutsideSignIn, apple) {
  Headless game;
  std::string told;
  auto listen = [&](const SNSLoginResult& result) {
    auto& apple = *result.appleResult;
    told = apple.isSuccess ? apple.userId + " " + apple.GetAuthorizationCode() : apple.error;
  };
  AppleLoginControl::Open(false, listen);
  EXPECT_EQ(told, "Disable APPLE SIGNIN");
  AppleLoginControl::SignIn(listen);
  EXPECT_EQ(told, "is not opened. or authmanager is null.");

  auto kit = std::make_shared<ScriptedApple>();
  AppleLoginControl::OpenWith(kit);
  AppleLoginControl::SignIn(listen);
  EXPECT_EQ(told, "ari c1");
  AppleLoginControl::SignInAgain(listen);
  EXPECT_EQ(told, "ari ");  // the service still knows them, and asks nothing
  // When the service no longer knows the user, SignInAgain goes through a full LogIn, and that
  // brings an authorization code again.
  kit->state = IAppleKit::CredentialState::NotFound;
  AppleLoginControl::SignInAgain(listen);
  EXPECT_EQ(told, "ari c1");

  auto listener = Object::create("listener")->add<engine::Animation>();
  listener->startTask(AppleLoginControl::ListenForRevocation());
  // The listening task has not run yet, so this update does not reach the kit. After half a second
  // of game time the updates do.
  AppleLoginControl::Update();
  EXPECT_EQ(kit->updates, 0);
  game.run(0.5);
  AppleLoginControl::Update();
  AppleLoginControl::Update();  // it breaks, and the game goes on
  EXPECT_EQ(kit->updates, 2);

  // Now the query of the credential state fails. The listener gets the kit's error, the control
  // closes, and the kit is left without a handler for revocation.
  kit->error = "no network";
  AppleLoginControl::SignInAgain(listen);
  EXPECT_EQ(told, "no network");
  EXPECT_FALSE(AppleLoginControl::IsOpened());
  EXPECT_FALSE(kit->revoked);
}

// The services as this machine plays them: ./play --set standin.facebook=noMail
TEST(OutsideSignIn, standIns) {
  Headless game;
  // Starts the given sign-in and runs the game until it answers. A sign-in that never answers
  // gives "?", which keeps it apart from an answer with an empty token.
  auto token = [&](auto signIn) {
    std::optional<std::string> told;
    signIn([&](const SNSLoginResult& result) { told = result.googleResult->idToken; });
    game.runUntil([&] { return told.has_value(); });
    return told.value_or("?");
  };
  EXPECT_EQ(token(&GoogleSignInControl::OnSignInSilently), "");  // nobody was signed in
  StandIns::Set("google", "ari");
  EXPECT_EQ(token(&GoogleSignInControl::OnSignIn), "ari");
  // Silent sign-ins go on returning the expired token, however often they are repeated, until a
  // refresh is forced.
  StandIns::Set("google", "expired");
  EXPECT_EQ(token(&GoogleSignInControl::OnSignInSilently), "ari-expired");
  EXPECT_EQ(token(&GoogleSignInControl::OnSignInSilently), "ari-expired");
  GoogleSignInControl::SetForceRefresh(true);
  EXPECT_EQ(token(&GoogleSignInControl::OnSignInSilently), "ari");
  GoogleSignInControl::OnSignOut();
  EXPECT_EQ(token(&GoogleSignInControl::OnSignInSilently), "");

  const std::pair<std::string_view, std::string_view> cases[] = {
      {"ari",       "ari"                     },
      {"noMail",    "id-of-player@example.com"},
      {"noProfile", ""                        },
  };
  for (auto& [manner, account] : cases) {
    StandIns::Set("facebook", manner);
    std::optional<std::string> told;
    FacebookControl::OnSignIn([&](const SNSLoginResult& result) { told = result.facebookResult->GetAccount(); });
    EXPECT_TRUE(game.runUntil([&] { return told.has_value(); }));
    EXPECT_EQ(told, account) << manner;
    // Signs out so that the next manner goes through a login of its own.
    FacebookControl::OnSignOut();
  }
  StandIns::Clear();
}
