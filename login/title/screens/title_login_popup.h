#pragma once
#include "app/popups/popup.h"
#include "login/title/title_login_assist.h"

// "Custom/Popup_Title_Login": one row for each way to sign in that is offered here.
class TitleLoginPopup : public Popup {
 public:
  enum class EVENT : int32_t {
    Toggle,  // int64_t: the LOGIN_INDEX that was chosen
    Help,
  };
  struct Params : PopupParams {
    LOGIN_INDEX index = LOGIN_INDEX::None;  // chosen at first
    std::string quarvIDLogin, membershipLogin, guestLogin;
    bool isAppleLoginHelp = false;
  };

  std::vector<Ref<Toggle>> toggles;  // by LOGIN_INDEX
  std::vector<Ref<Label>> quarvIDLoginText, membershipLoginText, guestLoginText;
  Ref<Object> appleLoginHelp;

  void OnHelp() { DoEvent(EVENT::Help); }
  void OnAwake() override;
  void OnBuild() override;
  FIELDS(TitleLoginPopup, Popup, toggles, quarvIDLoginText, membershipLoginText, guestLoginText, appleLoginHelp, OnHelp)
};
