/*
 * Opens the popups for choosing a login and for logging out, and reports the answer with an
 * account type. At login the type comes from the pressed button; at logout it is worked out from
 * the present login before the popup opens.
 */
#include "login/account/info_login_assist.h"

#include "app/popups/view_control.h"
#include "app/texts/locale.h"
#include "login/account/screens/info_logout_popup.h"
#include "login/login_control.h"

void InfoLoginAssist::Open(std::function<void(bool, ACCOUNT_TYPE)> done, bool isSign) {
  auto params = std::make_shared<PopupParams>();
  // If the entry isn't found the popup still opens, without these texts.
  if (auto texts = LocalePopupControl::Find(46)) {
    params->icon = texts->Icon();
    params->title = texts->Title();
    params->messageList = {texts->GetMessage(0)};
    params->btnCancelText = texts->GetButton(0);
    params->btnOkText = texts->GetButton(1);
  }
  if (!isSign) params->messageList.push_back(LocaleControl::GetString(114004026));
  // The button index is cast straight to the enum, so the buttons in the layout must follow its
  // values: index 2 becomes the type with value 2. A type is passed on cancel too, and means
  // something only with isOk.
  ViewControl::OpenPopup("Custom/Popup_SelectAccount", params, ViewControl::TellingResult([done](auto& result) {
                           done(result.isOk, ACCOUNT_TYPE(result.selectedButtonIndex));
                         }));
}

void InfoLogoutAssist::Open(std::function<void(bool, ACCOUNT_TYPE)> done) {
  // The first match wins, and a login that matches none of the three gets the last type.
  auto type = LoginControl::IsGoogle()         ? ACCOUNT_TYPE::RegularGoogle
              : LoginControl::IsFacebook()     ? ACCOUNT_TYPE::RegularFacebook
              : LoginControl::IsAppleAccount() ? ACCOUNT_TYPE::RegularApple
                                               : ACCOUNT_TYPE::RegularQuarvAccount;
  auto params = std::make_shared<InfoLogoutPopup::Params>();
  if (auto texts = LocalePopupControl::Find(41)) {
    params->icon = texts->Icon();
    params->title = texts->Title();
    params->message = texts->GetMessage(0);
    params->btnCancelText = texts->GetButton(0);
    params->btnOkText = texts->GetButton(1);
  }
  params->type = type;
  // Asked separately, because the type above is also the fallback and doesn't prove this kind of
  // login.
  if (LoginControl::IsQuarvAccount()) params->regularText = LocaleControl::GetString(40103085);
  ViewControl::OpenPopup("Custom/Popup_LogoutImg_2Btn", params,
                         ViewControl::TellingIsOk([done, type](bool isOk) { done(isOk, type); }));
}
