#include "app/popups/popup.h"
#include "app/ports/device.h"
#include "app/texts/locale.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "net/time_control.h"
#include "tests/login/popup_game.h"
#include "tests/support/log_lines.h"

namespace {

using Maker = QuarvAccountControl;

// A guest, who may look at the maker's account "stage2" on the way.
struct MakerGame : PopupGame {
  bool isOk(const std::function<void(Maker::Answer)>& ask) {
    std::optional<bool> told;
    ask([&](bool isOk) { told = isOk; });
    EXPECT_TRUE(runUntil([&] { return told.has_value(); }, 30));
    return told.value_or(false);
  }
  SNSLoginResult::QuarvAccount login(const std::string& pw, bool isSimple = false, bool isNotice = false) {
    std::optional<SNSLoginResult> told;
    Maker::Login("stage2", pw, isSimple, isNotice, [&](SNSLoginResult result) { told = std::move(result); });
    EXPECT_TRUE(runUntil([&] { return told.has_value(); }, 30));
    return *told->quarvResult;
  }
};

}  // namespace

TEST(MakerService, signUpSignInForgotten) {
  MakerGame game;
  const std::string id = "aristage", pw = "melody12", email = "ari@example.com", region = "EN";
  auto step = [&] {
    std::optional<int32_t> told;
    Maker::AccountStateCheck(id, pw, [&](bool, int32_t step) { told = step; });
    game.runUntil([&] { return told.has_value(); });
    return told.value_or(-2);
  };
  LogLines log(LogLevel::Info);
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::CreateAccount(id, pw, "com.example.game", done); }));
  EXPECT_EQ(step(), 0);
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::InsertInfo(id, pw, email, false, region, done); }));
  EXPECT_TRUE(Maker::GetMailing());
  EXPECT_EQ(step(), 1);
  EXPECT_EQ(Maker::GetEmail(), email);
  EXPECT_FALSE(Maker::GetMailing());
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::RefreshCertificateEmailCode(id, pw, region, done); }));
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::CertificateEmailCode(email, game.server.mailedCode(), done); }));
  EXPECT_EQ(step(), 2);

  auto token = game.login("stage2024").token;
  EXPECT_EQ(Maker::GetUserID(), "stage2");
  EXPECT_FALSE(Maker::GetIsLinked());
  EXPECT_TRUE(Maker::GetEnableReward());
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::UpdateInfo(token, true, done); }));
  EXPECT_TRUE(Maker::GetMailing());
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::FindID(email, region, done); }));
  EXPECT_EQ(game.server.mailedCode(), id);
  EXPECT_TRUE(game.isOk([&](auto done) { Maker::FindPassword(email, region, done, true); }));
  for (auto& line : log.lines)
    for (auto& secret : {pw, token, game.server.mailedCode()}) EXPECT_EQ(line.find(secret), line.npos) << line;
  EXPECT_TRUE(LoginControl::IsGuest());
}

// What the player sees of each, and what the caller hears.
TEST(MakerService, codes) {
  MakerGame game;
  struct Case {
    int code;
    int32_t popup;  // 0: none
    bool isOk = false;
  } cases[] = {
      {200, 0, true},
      {-107, 0, true},
      {-101, 1008},
      {-102, 1009},
      {-103, 1010},
      {-104, 1011},
      {-105, 1012},
      {-106, 1013},
      {-108, 1014},
      {-109, 1015},
      {-110, 0},
      {-112, 1034},
      {-113, 1028},
      {-117, 1027},
      {-118, 0},
      {-119, 1025},
      {-120, 1024},
      {-121, 1040},
      {-200, 0},
      {-300, 1020},
      {-406, 0},
  };
  for (auto& c : cases)
    for (bool isNotice : {true, false}) {
      SCOPED_TRACE(fmt::format("{} {}", c.code, isNotice));
      game.server.fault("/account", fmt::format(R"(http 200 {{"code":{},"message":"?"}})", c.code));
      std::optional<bool> told;
      Maker::FindPassword("ari@example.com", "EN", [&](bool isOk) { told = isOk; }, isNotice);
      if (isNotice && c.popup) {
        EXPECT_EQ(game.notice(), LocaleControl::GetString(c.popup, LocaleType::Message));
        EXPECT_FALSE(told);
        game.press("btnOk");
      }
      EXPECT_TRUE(game.runUntil([&] { return told.has_value(); }));
      EXPECT_EQ(told, c.isOk);
    }
}

TEST(MakerService, unreadableAnswersAndBrokenConnections) {
  MakerGame game;
  struct Case {
    std::string_view fault, message, button;
    bool isOk;
  } cases[] = {
      {"http 200 no JSON",          "Unknown Error. Code : 200",                                    "btnOk",     false},
      {"http 200 {}",               "Unknown Error. Code : 200",                                    "btnOk",     false},
      {"http 200 [200]",            "Unknown Error. Code : 200",                                    "btnOk",     false},
      {"http 503",                  "Unknown Error. Code : 503",                                    "btnOk",     false},
      {R"(http 200 {"code":-100})", "URL:http://127.0.0.1:8080/account/v1/find/id\nErrorCode:-100", "btnOk",     false},
      {"hang",                      "The server isn't responding. Please try again later.",         "btnOk",     false},
      {"refused",                   "You are not connected to the internet.",                       "btnOk",     true },
      {"refused",                   "You are not connected to the internet.",                       "btnCancel", false},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.fault);
    game.server.fault("/account", c.fault, 0);
    std::optional<bool> told;
    Maker::FindID("stage2@example.com", "EN", [&](bool isOk) { told = isOk; });
    EXPECT_TRUE(game.notice(15).ends_with(c.message)) << Popup::Focused()->GetMessageString();
    game.server.mend();
    game.press(c.button);
    EXPECT_TRUE(game.runUntil([&] { return told.has_value(); }));
    EXPECT_EQ(told, c.isOk);
  }
}

TEST(MakerService, signInThatFails) {
  MakerGame game;
  auto wrong = game.login("wrong");
  EXPECT_TRUE(wrong.isIncorrectIDorPassword && !wrong.isSuccess && wrong.token.empty());
  game.server.fault("/account", R"(http 200 {"code":-113})");
  EXPECT_TRUE(game.login("stage2024").isNeedEmailVerify);
  game.server.fault("/account", R"(http 200 {"code":200,"info":{"access_token":7,"expires_in":"soon"}})");
  EXPECT_FALSE(game.login("stage2024").isSuccess);
  EXPECT_FALSE(secrets().has("rodtlsxhzmswjdqh"));

  EXPECT_TRUE(game.login("stage2024", true).isSuccess);  // only for the token
  EXPECT_FALSE(secrets().has("rodtlsxhzmswjdqh"));
  EXPECT_EQ(Maker::GetUserID(), "");
}

// Tokens that ended while somebody plays with the account, and while a guest only looked at it.
TEST(MakerService, renewal) {
  MakerGame game;
  auto getInfo = [&](const std::string& token) {
    return game.isOk([&](auto done) { Maker::GetInfo(token, [done](bool isOk, auto&&) { done(isOk); }); });
  };
  auto guest = LoginControl::AccountCode() + LoginControl::LoginAccessToken();
  auto token = game.login("stage2024").token;
  game.server.fault("/account/v1/user", "expire");
  EXPECT_TRUE(getInfo(token));
  EXPECT_NE(Maker::GetToken(), token);
  EXPECT_EQ(LoginControl::AccountCode() + LoginControl::LoginAccessToken(), guest);

  // A new token that is refused, too, isn't renewed for ever.
  game.server.fault("/account/v1/user", R"(http 200 {"code":-114})", 2);
  EXPECT_FALSE(getInfo(Maker::GetToken()));
  game.server.mend();

  // It may have ended before a sign-in, too: at its very end it counts as ended.
  auto now = TimeControl::CurrentTime();
  secrets().setText("xhzmsaksfytlrks", now.ToString());
  EXPECT_TRUE(game.login("stage2024").isSuccess);
  secrets().setText("xhzmsaksfytlrks", "unreadable");
  EXPECT_TRUE(game.login("stage2024").isSuccess);

  Maker::ChangeAccountInfo("stage2@example.com", Maker::GetToken(), true);
  game.server.fault("/account/v1/user", "expire");
  EXPECT_TRUE(getInfo(LoginControl::LoginAccessToken()));
  EXPECT_EQ(LoginControl::LoginAccessToken(), Maker::GetToken());
  EXPECT_TRUE(LoginControl::IsQuarvAccount());

  Maker::ViewMyGamePage();
  EXPECT_TRUE(game.runUntil([] { return Ports::WebviewRoot_IsShow(); }));
  EXPECT_TRUE(game.runUntil([&] { return game.dump("").find("My games") != std::string::npos; }));
}

TEST(MakerService, guestSurvivesTheEndOfTheirMakerSignIn) {
  MakerGame game;
  auto secret = LoginControl::LoginAccessToken();
  game.login("stage2024");
  game.server.fault("/account/v1/token", "expire");
  std::optional<bool> told;
  Maker::RefreshAccessToken(true, [&](bool isOk) { told = isOk; });
  EXPECT_EQ(game.notice(), LocaleControl::GetString(1019, LocaleType::Message));
  game.press("btnOk");
  EXPECT_TRUE(game.runUntil([&] { return told.has_value(); }));
  EXPECT_EQ(told, false);
  EXPECT_EQ(LoginControl::LoginAccessToken(), secret);
  EXPECT_FALSE(secrets().has("rodtlsxhzmswjdqh"));
}
