#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "lobby/news/news_control.h"
#include "login/quarv_account/quarv_account_assist.h"
#include "server/account.h"
#include "tests/login/popup_game.h"
#include "tests/support/log_lines.h"

namespace {

using PopupResult = QuarvAccountAssist::PopupResult;
using enum QuarvAccountAssist::RESULT_STATE;

// Somebody before the pages of the maker's account.
struct MakerFlow : PopupGame {
  std::vector<PopupResult> told;

  void open(bool isNeedConversion, bool isInLobby = true) {
    QuarvAccountAssist::Open(QuarvAccountAssist::STATE::SELECT_LOGIN_TYPE, isNeedConversion, isInLobby,
                             [this](PopupResult result) { told.push_back(std::move(result)); });
    await("Popup_QuarvAccount");
  }
  void signIn(std::string_view id, std::string_view password) {
    tapIn("Popup_QuarvAccount", "btnJoin");
    await("Popup_Login");
    fill("Popup_Login/name/input", id);
    fill("Popup_Login/password/input", password);
    tapIn("Popup_Login", "btnOk");
  }
  void useOlder(std::string_view id, std::string_view password) {
    tapIn("Popup_QuarvAccount", "conversion");
    fill("Popup_QuarvAccount/conversionID/input", id);
    fill("Popup_QuarvAccount/conversionPW/input", password);
    tapIn("Popup_QuarvAccount", "btnContinue");
  }
  bool isPage(std::string_view name) {
    await("Popup_QuarvAccount");
    return !dump(fmt::format("Popup_QuarvAccount/{}", name)).empty();
  }
  void agree(int32_t popup) {
    EXPECT_EQ(notice(), LocaleControl::GetString(popup, LocaleType::Message));
    press("btnOk");
  }
  SNSLoginResult::QuarvAccount result() {
    EXPECT_TRUE(runUntil([this] { return !told.empty(); }, 30));
    return told.empty() || !told[0].HasQuarvAccountData() ? SNSLoginResult::QuarvAccount()
                                                          : *told[0].snsLoginResult->quarvResult;
  }
  bool isInTheNews(const std::string& link) {
    answerOf([](auto done) { NewsControl::GetNewsData(done); });
    NewsControl::UpdateDisplayList();
    return std::ranges::any_of(NewsControl::DisplayList(), [&](auto& news) { return news->Uri() == link; });
  }
  int64_t holderOf(const std::string& id) {
    int64_t player = 0;
    server.run([&](auto& world) {
      if (auto holder = standin::playerOf(world, standin::makersOwn, id)) player = holder->objectID;
    });
    return player;
  }
};

}  // namespace

TEST(MakerFlow, signUpOverAllPages) {
  MakerFlow game;
  LogLines log(LogLevel::Info);
  game.open(false);
  game.tapIn("Popup_QuarvAccount", "btnCreateAccount");
  EXPECT_FALSE(game.canPress("Popup_QuarvAccount/btnContinue"));
  game.tapIn("Popup_QuarvAccount", "privacyPolicyCheck");
  game.tapIn("Popup_QuarvAccount", "btnContinue");

  game.fill("Popup_QuarvAccount/id/input", "aristage");
  game.fill("Popup_QuarvAccount/pw/input", "melody12");
  EXPECT_FALSE(game.canPress("Popup_QuarvAccount/btnContinue"));
  game.fill("Popup_QuarvAccount/pwConfirm/input", "melody12");
  game.tapIn("Popup_QuarvAccount", "btnContinue");

  ASSERT_TRUE(game.isPage("INPUT_EMAIL"));
  game.fill("Popup_QuarvAccount/email/input", "ARI@Example.com");
  game.fill("Popup_QuarvAccount/emailConfirm/input", "ari@example.com");
  game.tapIn("Popup_QuarvAccount", "btnContinue");

  ASSERT_TRUE(game.isPage("CERTIFICATE"));
  EXPECT_NE(game.dump("Popup_QuarvAccount/certificateEmail").find("ari@example.com"), std::string::npos);
  game.fill("Popup_QuarvAccount/verifyEmailCodeInput", "1wrong");
  game.tapIn("Popup_QuarvAccount", "btnContinue");
  game.agree(1015);
  game.tapIn("Popup_QuarvAccount", "resend");
  EXPECT_EQ(game.notice(), "A new code is on its way to ari@example.com.");
  game.press("btnOk");
  game.fill("Popup_QuarvAccount/verifyEmailCodeInput", game.server.mailedCode());
  game.tapIn("Popup_QuarvAccount", "btnContinue");

  auto result = game.result();
  EXPECT_EQ(game.told[0].state, SUCCESS);
  EXPECT_TRUE(result.isSuccess && result.isCreateAccount && !result.isRestartSystem);
  EXPECT_TRUE(LoginControl::IsQuarvAccount());
  EXPECT_EQ(LoginControl::AccountCode(), "ari@example.com");
  EXPECT_EQ(LoginControl::ConnectingQuarvAccountStep(), LoginControl::ConnectingLogin);
  for (auto& line : log.lines)
    for (auto& secret : {std::string("melody12"), result.token, game.server.mailedCode()})
      EXPECT_EQ(line.find(secret), line.npos) << line;
}

TEST(MakerFlow, guestBelowFourteenSignsUpOnThePage) {
  MakerFlow game;
  game.open(false);
  game.tapIn("Popup_QuarvAccount", "btnCreateAccount");
  game.tapIn("Popup_QuarvAccount", "privacyPolicyCheck");
  game.tapIn("Popup_QuarvAccount", "ageCheck");
  game.tapIn("Popup_QuarvAccount", "btnContinue");
  EXPECT_NE(game.notice(), "");
  EXPECT_NE(Popup::Focused()->object()->name, "Popup_QuarvAccount");
  Popup::Focused()->OnX();
  EXPECT_TRUE(game.isPage("EMAIL_RECEIVED_CHECK"));
  game.run(0.3);
  game.back();
  game.result();
  EXPECT_EQ(game.told[0].state, FAILED);
  EXPECT_TRUE(LoginControl::IsGuest());
}

// A sign-up that was left half-way goes on where it was.
TEST(MakerFlow, accountsAtEachStep) {
  struct Case {
    std::string_view id, page;
  } cases[] = {
      {"stage0", "INPUT_EMAIL"},
      {"stage1", "CERTIFICATE"},
  };
  for (auto& c : cases) {
    MakerFlow game;
    game.open(false);
    game.useOlder(c.id, "stage2024");
    EXPECT_TRUE(game.isPage(c.page)) << c.id;
    if (c.page != "INPUT_EMAIL") continue;
    game.fill("Popup_QuarvAccount/email/input", "ari@example.com");
    game.fill("Popup_QuarvAccount/emailConfirm/input", "ari@example.com");
    game.tapIn("Popup_QuarvAccount", "btnContinue");
    EXPECT_TRUE(game.isPage("CERTIFICATE"));
    game.server.run([&](auto& world) {
      auto account = std::ranges::find(world.players.quarvAccounts, c.id, &standin::QuarvAccount::id);
      EXPECT_TRUE(account->mailing);  // as who wasn't asked
    });
  }

  MakerFlow game;
  game.open(false);
  game.useOlder("stage2", "stage2024");
  game.agree(1037);
  EXPECT_TRUE(game.isPage("SELECT_LOGIN_TYPE"));
  game.signIn("stage2", "wrongpassword");
  game.agree(1013);
  game.await("Popup_Login");  // again
  game.fill("Popup_Login/name/input", "stage2");
  game.fill("Popup_Login/password/input", "stage2024");
  game.tapIn("Popup_Login", "btnOk");
  EXPECT_TRUE(game.result().isSuccess);
  EXPECT_EQ(game.told.size(), 1);
}

TEST(MakerFlow, guestMovesOntoAnAccount) {
  MakerFlow game;
  auto me = UserControl::ObjectID();
  const std::string gift = "zv://reward?type=sso";
  EXPECT_FALSE(game.isInTheNews(gift));
  game.open(true);
  game.server.fault("Account.conversion", "code -3123");
  game.signIn("stage2", "stage2024");
  EXPECT_TRUE(game.notice().ends_with("ErrorCode - -3123")) << game.notice();
  game.press("btnOk");
  game.agree(1024);
  EXPECT_EQ(game.holderOf("stage2"), 0);

  game.signIn("stage2", "stage2024");
  EXPECT_TRUE(game.result().isSuccess);
  EXPECT_EQ(game.holderOf("stage2"), me);
  EXPECT_TRUE(QuarvAccountControl::GetEnableReward());
  EXPECT_TRUE(game.isInTheNews(gift));
  UriExecuteControl::OpenUri(gift);
  game.agree(1029);
  EXPECT_FALSE(QuarvAccountControl::GetEnableReward());
  EXPECT_FALSE(game.isInTheNews(gift));
  EXPECT_TRUE(Client::isNewMessage) << "the mailbox is marked";

  // The next guest may go on as that player, or not.
  for (bool agrees : {false, true}) {
    game.told.clear();
    game.SignedInGame::signIn();
    game.open(true);
    game.signIn("stage2", "stage2024");
    EXPECT_EQ(game.notice(), LocaleControl::GetString(1038, LocaleType::Message));
    game.press(agrees ? "btnOk" : "btnCancel");
    if (!agrees) {
      game.await("Popup_Login");
      game.tapIn("Popup_Login", "btnX");
      ASSERT_TRUE(game.isPage("SELECT_LOGIN_TYPE"));
      game.tapIn("Popup_QuarvAccount", "btnX");
    }
    EXPECT_EQ(game.result().isRestartSystem, agrees);
    EXPECT_EQ(game.told[0].state, agrees ? SUCCESS : FAILED);
  }
}

// While the server moves the player, nothing ends the flow.
TEST(MakerFlow, backWhileThePlayerMoves) {
  MakerFlow game;
  game.open(true);
  game.server.fault("Account.conversion", "delay 1500");
  game.signIn("stage2", "stage2024");
  ASSERT_TRUE(game.runUntil([&] { return game.server.log().back().what == "Account.conversion"; }, 30));
  for (int i = 0; i < 5; ++i) {
    game.back();
    game.run(0.1);
  }
  EXPECT_TRUE(game.result().isSuccess);
  EXPECT_TRUE(LoginControl::IsQuarvAccount());
}

// As long as the service knows this device, whatever has become of the token.
TEST(MakerFlow, laterStarts) {
  MakerFlow game;
  auto me = UserControl::ObjectID();
  game.open(true);
  game.signIn("stage2", "stage2024");
  EXPECT_TRUE(game.result().isSuccess);
  auto start = [&] {
    UserControl::Close();
    return game.answerOf([](auto done) { LoginControl::LoginAuto([done](int32_t code, auto&&) { done(code); }); });
  };
  EXPECT_EQ(start(), 1000);
  EXPECT_EQ(UserControl::ObjectID(), me);
  game.server.fault("/account/v1/user", "expire");
  EXPECT_EQ(start(), 1000);
  EXPECT_EQ(UserControl::ObjectID(), me);

  game.server.fault("/account/v1/user", "expire");
  game.server.fault("/account/v1/token", "expire");
  UserControl::Close();
  LoginControl::LoginAuto([](int32_t, auto&&) { ADD_FAILURE() << "the game begins anew instead"; });
  game.agree(1019);
  EXPECT_TRUE(game.runUntil([] { return !LoginControl::IsAccountExists(); }));
}

TEST(MakerFlow, forgottenID) {
  MakerFlow game;
  game.open(false);
  game.tapIn("Popup_QuarvAccount", "btnJoin");
  game.await("Popup_Login");
  game.tapIn("Popup_Login", "forgot");
  game.await("Popup_FindQuarvAccountInfo");
  game.tapIn("Popup_FindQuarvAccountInfo", "btnOk");
  game.await("Popup_Input_Email");
  EXPECT_FALSE(game.canPress("Popup_Input_Email/btnOk"));
  game.tapIn("Popup_Input_Email", "btnCancel");
  game.await("Popup_FindQuarvAccountInfo");
  game.tapIn("Popup_FindQuarvAccountInfo", "btnOk");
  game.await("Popup_Input_Email");
  game.fill("Popup_Input_Email/input", "stage2@example.com");
  game.tapIn("Popup_Input_Email", "btnOk");
  EXPECT_EQ(game.notice(), "Your ID is on its way to stage2@example.com.");
  EXPECT_EQ(game.server.mailedCode(), "stage2");
  game.press("btnOk");
  game.await("Popup_Login");
}
