#pragma once
#include "app/popups/popup.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "tests/support/signed_in_game.h"

// A signed-in player before the popups of an account.
class PopupGame : public SignedInGame {
 public:
  PopupGame() {
    QuarvAccountControl::DeleteQuarvAccountData();  // it outlives restarts, and so the test before
    if (!LoginControl::IsAccountExists())
      LoginControl::SetupAccount(AuthProvider::GUEST, SNSPlatformType::NONE, "guest", "secret");
  }

  // The popup in front, once there is one that can be answered; its first message.
  std::string notice(double most = 10) {
    EXPECT_TRUE(runUntil(&isAnswerable, most));
    return isAnswerable() ? Popup::Focused()->GetMessageString() : "";
  }
  void press(std::string_view button) {
    run(0.3);
    tap(fmt::format("{}/{}", Popup::Focused()->object()->name, button));
  }

 private:
  static bool isAnswerable() {
    auto popup = Popup::Focused();
    return popup && popup->IsOpened() && popup->btnOk.Interactable() && popup->contentsBase->activeInHierarchy();
  }
};
