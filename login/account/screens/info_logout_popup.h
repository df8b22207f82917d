#pragma once
#include "app/popups/popup.h"
#include "login/account/info_login_assist.h"

// "Custom/Popup_LogoutImg_2Btn": shows what the account is linked to.
class InfoLogoutPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string regularText;
    ACCOUNT_TYPE type = ACCOUNT_TYPE::RegularQuarvAccount;
  };

  void OnBuild() override;

  Ref<Object> regular, regularGoogle, regularFacebook, regularApple;
  Ref<Label> regularText;
  FIELDS(InfoLogoutPopup, Popup, regular, regularGoogle, regularFacebook, regularApple, regularText)
};
