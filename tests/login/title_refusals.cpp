// What keeps the player out: the first thing that is seen, how it ends, and whose account is stored afterwards.
#include "app/popups/popup.h"
#include "app/ports/device.h"
#include "app/restart.h"
#include "app/system_control.h"
#include "device/kits/stand_ins.h"
#include "login/login_control.h"
#include "tests/login/title_game.h"
#include "wallet/user_control.h"

namespace {

// The popup in front, with all its texts; the page of the maintenance counts as one.
std::string seen(TitleGame& game) {
  bool isThere = game.runUntil(
      [] {
        auto popup = Popup::Focused();
        return Ports::WebviewRoot_IsShow() || (popup && popup->IsOpened() && popup->btnOk.Interactable());
      },
      40);
  game.run(0.5);
  if (!isThere) return "nothing";
  return Ports::WebviewRoot_IsShow() ? "the page" : game.dump(Popup::Focused()->object()->name);
}

enum Ending { Quits, StartsAnew, StaysThere };

Ending endingOf(TitleGame& game) {
  int32_t starts = Restart::Generation();
  if (Ports::WebviewRoot_IsShow())
    Ports::WebviewRoot_Hide();
  else
    game.tap(Popup::Focused()->btnOk.gameObject);
  game.run(1);
  return game.hasQuit ? Quits : Restart::Generation() > starts ? StartsAnew : StaysThere;
}

}  // namespace

TEST(TitleRefusals, beforeTheTerms) {
  const std::string clock = "Platform.getTimestamp";  // by which the game asks how the server is
  struct Case {
    std::string asked, fault;
    Json manifest;
    std::string_view text;
    Ending ending;
  } cases[] = {
      {clock, "code -1008", {},                                                                    "under maintenance",       StartsAnew},
      {clock, "code -2003", {},                                                                    "install the new version", Quits     },
      {clock, "code -9999", {},                                                                    "-9999",                   StartsAnew},
      {"/m/", "http 404",   {},                                                                    "(HTTP STATUS:",           StartsAnew},
      {"",    "",           Json::Object{{"ActiveVersion_Android", "9.0.0"}},                      "install the new version", Quits     },
      {"",    "",           Json::Object{{"MaintenanceUrl", "http://127.0.0.1:8080/maintenance"}}, "the page",                Quits     },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.asked + c.fault + c.manifest.text());
    TitleGame game;
    if (!c.fault.empty()) game.server.fault(c.asked, c.fault, 0);
    if (!c.manifest.isNull()) game.server.run([&](standin::World& world) { world.settings.manifest = c.manifest; });
    game.start();
    auto shown = seen(game);
    EXPECT_NE(shown.find(c.text), std::string::npos) << shown;
    EXPECT_EQ(endingOf(game), c.ending);
  }
}

// Without a network nothing is lost: the player tries again, and comes in.
TEST(TitleRefusals, noNetwork) {
  TitleGame game;
  game.start();
  ASSERT_TRUE(game.reach(TitleGame::STATE::TermsAndPolicy));
  StandIns::Set("network", "none");
  game.touch("terms/button");
  game.touch("policy/button");
  game.touch("btnAgree");
  EXPECT_NE(seen(game).find("not connected"), std::string::npos);
  EXPECT_EQ(endingOf(game), StaysThere);
  EXPECT_NE(seen(game).find("not connected"), std::string::npos);  // still
  StandIns::Set("network", "wifi");
  game.touch("Popup_Exception_2Btn/btnOk");
  game.touch("Popup_Notice_2Btn/btnCancel");
  EXPECT_TRUE(game.reach(TitleGame::STATE::ResourceDownload));
  StandIns::Clear();
}

TEST(TitleRefusals, ofAKnownPlayer) {
  struct Case {
    const char *what, *command, *fault;
    std::string_view text;
    Ending ending;
  } cases[] = {
      {"banned",       "Account.login",       R"(code -3011 {"result":"2027-01-02 00:00:00.0"})", "2027-01-02",     Quits     },
      {"maintenance",  "Account.login",       "code -1008",                                       "maintenance",    StartsAnew},
      {"other device", "Game.getStageStatus", "code -3009",                                       "another device", StartsAnew},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    TitleGame game;
    game.startDownloaded();
    game.touch("mainBase");
    game.choose("Guest", "Mina");
    ASSERT_TRUE(game.isIn(SCENE_TYPE::Lobby));
    auto account = LoginControl::AccountCode();
    game.server.fault(c.command, c.fault);
    SystemControl::Reset();
    auto shown = seen(game);
    EXPECT_NE(shown.find(c.text), std::string::npos) << shown;
    EXPECT_EQ(endingOf(game), c.ending);
    EXPECT_EQ(LoginControl::AccountCode(), account);
    UserControl::Close();
  }
}
