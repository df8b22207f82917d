// The account's part of the page: linking, disconnecting, leaving.
#include "device/kits/stand_ins.h"
#include "events/attendance/playtime_control.h"
#include "login/account_link.h"
#include "login/google_sign_in_control.h"
#include "tests/settings/settings_game.h"

namespace {

struct AccountGame : SettingsGame {
  void linkTo(const std::string& way) {
    page.press("guest", "login");
    tapIn("Popup_SelectAccount", way);
    tapIn("Popup_SelectAccount", "btnOk");
  }
  void joinMaker() {
    page.press("guest", "join");
    tapIn("Popup_QuarvAccount", "btnJoin");
    fill("Popup_Login/name/input", "stage2");
    fill("Popup_Login/password/input", "stage2024");
    tapIn("Popup_Login", "btnOk");
    notice(30);
    press("btnOk");
    EXPECT_TRUE(runUntil([] { return !SettingsPage::popup(); }));
    open();
    ASSERT_TRUE(isPart("regularQuarvAccount"));
  }
  void disconnectMaker() {
    page.press("regularQuarvAccount", "signout");
    tapIn("Popup_QuarvSign_Out", "btnOk");
    tapIn("Popup_2Text_2Btn", "btnOk");
    awaitPage();
    run(0.5);
  }
  void leave() {  // the page is gone then, and the game starts over
    fill("Popup_Leave_Guest/input", UserControl::Nickname());
    tapIn("Popup_Leave_Guest", "btnOk");
    EXPECT_EQ(notice(), LocaleControl::GetString(112003001));
    press("btnOk");
    EXPECT_TRUE(runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::Entry; }));
    EXPECT_FALSE(LoginControl::IsAccountExists());
  }
  bool isPart(const std::string& name) { return !dump("Popup_Setting/" + name).empty(); }
};

}  // namespace

TEST(SettingsAccount, linkingIsRefused) {
  AccountGame game;
  struct Case {
    const char *way, *kit;
    std::string answer;   // of the server, after a sign-in
    std::string message;  // that the player is told; none: nothing
    const char* button;
    bool renewsToken = false;
  };
  auto popup = [](int32_t code) { return LocaleControl::GetString(code, LocaleType::Message); };
  auto failed = LocaleControl::GetString(110803001);
  const std::string ok = "player@example.com";
  const Case cases[] = {
      {"Google", "cancel", "", popup(55), "btnOk"},
      {"Google", ok.c_str(), "code -3103", failed, "btnOk", true},
      {"Google", ok.c_str(), "code -3100", failed, "btnOk"},
      {"Google", ok.c_str(), "code -3104", popup(50), "btnCancel"},
      {"Facebook", "cancel", "", "", ""},
      {"Facebook", ok.c_str(), "code -3100", failed, "btnOk"},
      {"Facebook", ok.c_str(), "code -3104", popup(50), "btnCancel"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", c.way, c.kit, c.answer));
    StandIns::Set(c.way == std::string("Google") ? "google" : "facebook", c.kit);
    if (!c.answer.empty()) game.server.fault("Account.connectSNS", c.answer);
    GoogleSignInControl::SetForceRefresh(false);
    game.linkTo(c.way);
    if (!c.message.empty()) {
      EXPECT_EQ(game.notice(), c.message);
      EXPECT_FALSE(SettingsPage::isShown());
      game.press(c.button);
    }
    game.awaitPage();
    EXPECT_TRUE(game.isPart("guest/login"));
    EXPECT_TRUE(LoginControl::IsGuest());
    EXPECT_EQ(GoogleSignInControl::ForceRefresh(), c.renewsToken);
  }
}

TEST(SettingsAccount, playsAsWhoTheAccountBelongsTo) {
  AccountGame game;
  game.server.fault("Account.connectSNS", "code -3104");
  game.linkTo("Google");
  game.notice();
  game.press("btnOk");
  EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::Entry; }));
  EXPECT_EQ(LoginControl::ConnectingGoogleStep(), LoginControl::ConnectingLogin);
  EXPECT_FALSE(LoginControl::IsAccountExists());
}

// Disconnecting needs two answers, and deleting the account that it isn't linked.
TEST(SettingsAccount, linkedAndDisconnected) {
  AccountGame game;
  game.server.fault("/api", "delay 400", 0);  // from afar
  for (std::string way : {"Google", "Facebook", "Facebook without a profile"}) {
    SCOPED_TRACE(way);
    if (way.ends_with("profile")) StandIns::Set("facebook", "noProfile");
    way = way.substr(0, way.find(' '));
    auto part = "regular" + way, popup = fmt::format("Popup_{}Sign_Out", way);
    game.linkTo(way);
    EXPECT_EQ(game.notice(), LocaleControl::GetString(47, LocaleType::Message));
    game.press("btnOk");
    game.awaitPage();
    ASSERT_TRUE(game.isPart(part));
    EXPECT_TRUE(LoginControl::IsAccountExists());

    game.page.press(part, "leave");
    game.tapIn(fmt::format("Popup_{}SignState_1Btn", way), "btnOk");
    game.awaitPage();

    game.page.press(part, "signout");
    game.tapIn(popup, "btnX");
    game.awaitPage();
    for (std::string answer : {"btnCancel", "btnOk"}) {
      EXPECT_TRUE(game.isPart(part));
      game.page.press(part, "signout");
      game.tapIn(popup, "btnOk");
      game.tapIn("Popup_2Text_2Btn", answer);
      game.awaitPage();
    }
    EXPECT_TRUE(game.runUntil([&] { return game.isPart("guest/login"); }));
    EXPECT_TRUE(LoginControl::IsGuest());
  }
}

// After a refusal the maker's account is linked as it was, and its sign-in can be renewed.
TEST(SettingsAccount, theMakersAccountStaysWhenTheServerRefuses) {
  AccountGame game;
  ASSERT_NO_FATAL_FAILURE(game.joinMaker());
  auto name = game.page.popup()->quarvAccountName->text;
  EXPECT_TRUE(name.starts_with("stage2(")) << name;
  game.server.fault("Account.disconnectQuarvSSO", "code -3100");
  game.disconnectMaker();
  game.page.popup()->Refresh();
  EXPECT_EQ(game.page.popup()->quarvAccountName->text, name);
  bool isRenewed = false;
  QuarvAccountControl::RefreshAccessToken(false, [&](bool isOk) { isRenewed = isOk; });
  EXPECT_TRUE(game.runUntil([&] { return isRenewed; }));

  game.disconnectMaker();
  EXPECT_TRUE(game.isPart("guest/login"));
  EXPECT_EQ(QuarvAccountControl::GetUserID(), "");
}

// The way with Apple is switched off: a choice of it leads back, and a linked account can't be disconnected.
TEST(SettingsAccount, apple) {
  AccountGame game;
  LoginControl::SetupAccount(AuthProvider::GUEST, SNSPlatformType::APPLE, "ari", "ari", false);
  game.page.popup()->Refresh();
  EXPECT_TRUE(game.isPart("regularApple"));
  game.page.press("regularApple", "signout");
  game.tapIn("Popup_AppleSign_Out", "btnOk");
  game.tapIn("Popup_2Text_2Btn", "btnOk");
  game.awaitPage();
  EXPECT_TRUE(game.isPart("regularApple"));
  EXPECT_EQ(game.errors(), std::vector<std::string>());
}

TEST(SettingsAccount, theGuestLeaves) {
  AccountGame game;
  game.page.press("guest", "leave");
  game.leave();
}

// The game server knows the maker's account by its token, which ends after an hour and is renewed.
TEST(SettingsAccount, withTheMakersAccount) {
  for (bool isLate : {false, true})
    for (bool isLeaving : {false, true}) {
      SCOPED_TRACE(fmt::format("late {} leaving {}", isLate, isLeaving));
      AccountGame game;
      ASSERT_NO_FATAL_FAILURE(game.joinMaker());
      auto me = UserControl::ObjectID();
      game.server.run([&](standin::World& world) { world.settings.clockAheadMs += isLate ? 2 * 3600 * 1000 : 0; });
      if (isLeaving) {
        game.page.press("regularQuarvAccount", "leave");
        game.leave();
        game.server.run([&](standin::World& world) { EXPECT_FALSE(world.players.find(me)); });
      } else {
        game.disconnectMaker();
        EXPECT_TRUE(game.isPart("guest/login"));
      }
    }
}

// What belongs to the device stays, what belongs to the player goes.
TEST(SettingsAccount, logout) {
  AccountGame game;
  Setting::SetNoteSync(3);
  PlaytimeAttendanceControl::SetupPlayTimePrefabs(700);
  game.linkTo("Google");
  game.notice();
  game.press("btnOk");
  game.awaitPage();
  game.page.press("regularGoogle", "logout");
  game.tapIn("Popup_LogoutImg_2Btn", "btnOk");
  EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::Entry; }));
  EXPECT_FALSE(LoginControl::IsAccountExists());
  EXPECT_EQ(PlaytimeAttendanceControl::CumulTimePref(), 0);
  EXPECT_EQ(Setting::NoteSync(), 3);
}
