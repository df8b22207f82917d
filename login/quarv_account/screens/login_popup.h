#pragma once
#include "login/account/account_popup.h"

// "Custom/Popup_Login": name and password, with a way out for the forgetful.
class LoginPopup : public AccountPopup {
 public:
  struct Params : AccountPopup::Params {
    int32_t nameHeader = 0;                       // text of the first label
    std::function<void(Ref<LoginPopup>)> forgot;  // the link below the fields
  };

  void OnForgot();
  void OnBuild() override;
  FIELDS(LoginPopup, AccountPopup, OnForgot)
};
