// A new player reads what is new, changes every setting, links an account, and logs out.
#include "settings/screens/setting_popup.h"
#include "tools/tours/signed_in_walk.h"

namespace {

struct SettingsWalk : SignedInWalk {
  explicit SettingsWalk(Headless& game) : SignedInWalk(game, false) {}

  void nameThePlayer(const std::string& nickname) override {
    tap("Popup_Notice_1Btn/btnOk");
    fill("Popup_Input_1Btn/input", nickname);
    tap("Popup_Input_1Btn/btnOk");
    tap("Popup_Confirm_2Btn/btnOk");
    readNews();
  }

  // What opens by itself in the first lobby.
  void readNews() {
    reach(SCENE_TYPE::Lobby, 60);
    while (game.dump("Popup_Update_Notice").empty()) {
      auto popup = Popup::Focused();
      popup && popup->object()->name == "Popup_ChangeGroup" ? chooseFace() : closePopup();
      game.run(0.1);
    }
    game.run(0.5);
    game.stop("what is new");
    tap("Popup_Update_Notice/right");
    game.run(0.6);
    game.stop("what is new, the next card");
    tap("Popup_Update_Notice/todayCheckBox");
    while (game.dump("Popup_Full_Help").empty()) closePopup(), game.run(0.1);
    game.run(0.3);
    game.stop("help of the lobby");
    tap("Popup_Full_Help/nextBtn");
    tap("Popup_Full_Help/nextBtn");
    game.stop("help of the lobby, the last page");
    tap("Popup_Full_Help/btnX");
    reachHub();
    awaitObject("ServerNotice/noticeObj");
    game.run(3);
    game.stop("an announcement");
  }

  void openSettings() {
    tap("TopView/moreButton");
    tap("TopView/settingButton");
    awaitObject("Popup_Setting");
    game.run(0.5);
  }
  Ref<ScrollView> column() { return Popup::Focused()->object()->getInChildren<ScrollView>(); }
  void showPage(const std::string& name) {
    for (auto [part, place] : {
             std::pair("top", 1.0), {"middle", 0.5},
               {"end",    0.0}
    }) {
      column()->setNormalized({0, place});
      game.run(0.2);
      game.stop(name + " " + part);
    }
    column()->setNormalized({0, 1});
    game.run(0.2);
  }

  void setDelay() {
    column()->setNormalized({0, 0.5});
    game.run(0.2);
    tap("Popup_Setting/bluetooth/config");
    awaitObject("Popup_BluetoothTiming");
    game.run(2);
    tap("Popup_BluetoothTiming/btnPlus");
    game.stop("latency");
    tap("Popup_BluetoothTiming/btnOk");
    column()->setNormalized({0, 1});
    game.run(0.3);
  }

  void changeLanguage(const std::string& code) {
    tap("Popup_Setting/language/button");
    awaitObject("Popup_Language");
    tap("Popup_Language/buttons/" + code);
    game.stop("language " + code);
    tap("Popup_Language/btnOk");
    await("the lobby in that language", [this] { return game.dump("Popup_Setting").empty(); }, 60);
    reachHub();
  }

  // As a guest first, then with Google, a guest again, and with Facebook.
  void linkTo(const std::string& way) {
    tap("Popup_Setting/guest/login");
    tap("Popup_SelectAccount/" + way);
    game.stop("link to " + way);
    tap("Popup_SelectAccount/btnOk");
    awaitObject("Popup_Notice_1Btn");
    game.stop("linked to " + way);
    tap("Popup_Notice_1Btn/btnOk");
    awaitObject("Popup_Setting/regular" + way);
    game.stop("account at " + way);
  }
  void disconnect() {
    tap("Popup_Setting/signout");
    awaitObject("Popup_GoogleSign_Out");
    game.stop("disconnect");
    tap("Popup_GoogleSign_Out/btnOk");
    awaitObject("Popup_2Text_2Btn");
    game.stop("disconnect, sure");
    tap("Popup_2Text_2Btn/btnOk");
    awaitObject("Popup_Setting/guest");
  }
  void readTermsAndWrite() {
    column()->setNormalized({0, 0});
    game.run(0.2);
    tap("Popup_Setting/support");
    if (game.openedUrls().empty() || !game.openedUrls().back().starts_with("mailto:"))
      throw std::runtime_error("no mail to the support was begun");
    tap("Popup_Setting/terms");
    awaitObject("Webview/closeBtn");
    game.run(1);
    game.stop("terms");
    tap("Webview/closeBtn");
    column()->setNormalized({0, 1});
    game.run(0.2);
  }
  void logOut() {
    tap("Popup_Setting/logout");
    awaitObject("Popup_LogoutImg_2Btn");
    game.stop("log out");
    tap("Popup_LogoutImg_2Btn/btnOk");
    reach(SCENE_TYPE::Title, 60);
    tap("mainBase", 300);
    awaitObject("Popup_Title_Login");
    game.stop("signed out");
  }

  void showGuide() {
    tap("Popup_Setting/btnHelp");
    awaitObject("Popup_Guide");
    game.run(0.5);
    game.stop("guide");
    tap("Popup_Guide/btnX");
    awaitObject("Popup_Setting");
  }
};

void Walk(Headless& game) {
  SettingsWalk walk(game);
  walk.signIn();
  walk.openSettings();
  walk.onAllScreens([&](auto& width) { walk.showPage("settings " + width); });
  walk.setDelay();
  walk.showGuide();
  walk.changeLanguage("0");
  walk.openSettings();
  walk.showPage("settings in Korean");
  walk.changeLanguage("1");
  game.back();
  walk.awaitObject("Popup_Exit");
  game.run(0.5);
  game.stop("exit");
  walk.tap("Popup_Exit/btnCancel");
  walk.openSettings();
  walk.readTermsAndWrite();
  walk.linkTo("Google");
  walk.disconnect();
  walk.linkTo("Facebook");
  walk.logOut();
  walk.expectFilledPorts({"SettingAssist", "Setting_", "ExitAssist", "GuideAssist", "HelpControl", "PopupHelpAssist",
                          "ServerNoticeControl", "UpdateNoticeAssist"});
}

Tour tour{"settings", Walk};

}  // namespace
