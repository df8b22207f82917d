#pragma once
#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "tests/support/signed_in_game.h"
#include "ui/engine_extension.h"

// A signed-in player before the popups of an account.
class PopupGame : public SignedInGame {
 public:
  PopupGame() { QuarvAccountControl::DeleteQuarvAccountData(); }  // it outlives restarts, and so the test before

  // The popup in front, once there is one that can be answered; its first message.
  std::string notice(double most = 10) {
    EXPECT_TRUE(runUntil(&canAnswer, most));
    step();  // its texts come with its first frame
    return canAnswer() ? Popup::Focused()->GetMessageString() : "";
  }
  void press(std::string_view button) {
    run(0.3);
    tap(fmt::format("{}/{}", Popup::Focused()->object()->name, button));
  }

  // --- A popup's parts, by taps and typing.
  void await(std::string_view popup) {  // in front, and not hidden behind a request
    EXPECT_TRUE(runUntil([&] { return isInFront(popup); })) << popup;
    run(0.3);
  }
  void tapIn(std::string_view popup, std::string_view part) {
    await(popup);
    tap(fmt::format("{}/{}", popup, part));
  }
  void fill(std::string_view path, std::string_view text) {
    await(path.substr(0, path.find('/')));
    tap(path);
    auto fields = Popup::Focused()->object()->allInChildren<InputField>();
    auto field = std::ranges::find_if(fields, &InputField::editing);
    ASSERT_NE(field, fields.end()) << path;
    while (!(*field)->text().empty()) {
      Headless::press(Key::Backspace, true);
      step();
      Headless::press(Key::Backspace, false);
      step();
    }
    type(text);
    step();
  }
  bool canPress(const std::string& path) {
    step();
    return dump(path).find("disabled") == std::string::npos;
  }

  static bool canAnswer() {
    auto popup = Popup::Focused();
    return isOpen(popup) && popup->btnOk && popup->btnOk.gameObject->activeInHierarchy() && popup->btnOk.Interactable();
  }

 private:
  static bool isOpen(const Ref<Popup>& popup) {
    return popup && popup->IsOpened() && !EngineExtension::IsHideTransform(popup->contentsBase) &&
           !LoadingIndicator::IsActive();
  }
  static bool isInFront(std::string_view name) {
    auto popup = Popup::Focused();
    return isOpen(popup) && popup->object()->name == name;
  }
};
