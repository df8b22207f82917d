/*
 * Asks for a date of birth and checks it on the device's side of the popup, without an
 * AccountRequest. The judge looks at the length alone; Check tests the content at OK and either
 * closes the popup or reopens it empty.
 */
#include "login/account/date_of_birth_assist.h"

#include "app/ports/login.h"
#include "app/texts/locale.h"
#include "login/account/account_popup.h"
#include "wallet/user_profile.h"

namespace {

using ViewControl::Texts;

constexpr Texts question{0, 123302001, 21700224, 123304001, 41304002};
constexpr ViewControl::Notice refusal{
    {0, 123302001, 21700226, 123304001}
};
constexpr int32_t hint = 21700227, placeHolder = 21700225;
constexpr int32_t digits = 8;  // "20031224"

// The popup is hidden by now, so each path must end it or show it again. It may be gone once the
// notice is closed.
void Check(Ref<AccountPopup> popup) {
  if (UserControl::CheckDateOfBirth(popup->InputString())) return popup->OnOk();
  refusal([popup] {
    if (popup) popup->Return({0});
  });
}

// Fills the port during static initialisation; the bool exists just to run the assignment.
const bool isFilled = [] { return Ports::DateOfBirthAssist_Open = &DateOfBirthAssist::Open, true; }();

}  // namespace

void DateOfBirthAssist::Open(std::function<void(bool)> done) {
  auto params = std::make_shared<AccountPopup::Params>();
  question.Fill(*params);
  params->verify = LocaleControl::GetString(hint);
  params->defaultInputValues = {{.placeHolder = LocaleControl::GetString(placeHolder)}};
  // Seven digits keep OK disabled, eight enable it. No message is given, so the hint stays.
  params->judge = [](const AccountPopup& popup) { return Verdict{TextLength(popup.InputString()) >= digits}; };
  params->send = &Check;
  ViewControl::OpenPopup("Custom/Popup_Input_Bday", params, ViewControl::TellingIsOk(std::move(done)));
}
