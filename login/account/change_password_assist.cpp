/*
 * Lets a member set a new password after typing the present one. Three fields are judged together
 * on every change, but only the first two are sent. The answer runs through AccountRequest::Run,
 * which closes the popup or brings it back.
 */
#include "login/account/change_password_assist.h"

#include "foundation/task_manager.h"
#include "login/account/account_popup.h"
#include "login/account_link.h"
#include "wallet/text_lengths.h"

namespace {

using ViewControl::Texts;

constexpr Texts change{111301001, 111302001, 0, 111304001};
constexpr ViewControl::Notice changed{
    {111401001, 111302001, 111403001, 111404001}
};
// The one code with its own text; other failures get the server error notice.
constexpr AccountRequest::Refusal refusals[] = {
    {-3002, {111501001, 111302001, 111503001, 111504001}},
};

Task Send(Ref<AccountPopup> popup) {
  auto present = popup->GetInputString(0), wanted = popup->GetInputString(1);
  return AccountRequest::Run({.ask = [=](auto done) { LoginControl::ChangePassword(present, wanted, done); },
                              .success = changed,
                              .refusals = refusals,
                              .emptied = {0}},
                             popup);
}

}  // namespace

void ChangePasswordAssist::Open(std::function<void(bool)> done) {
  auto params = std::make_shared<AccountPopup::Params>();
  change.Fill(*params);
  TextLimits limits{LoginControl::PasswordMinLength, LoginControl::PasswordMaxLength};
  // Three fields with the same limit, in the order in which the judge and Send read them: a new
  // order must be changed in all three places.
  params->defaultInputValues.assign(3, {.characterLimit = limits.most});
  params->judge = [limits](const AccountPopup& popup) {
    return JudgeNewPassword(popup.GetInputString(0), popup.GetInputString(1), popup.GetInputString(2), limits);
  };
  params->send = [](Ref<AccountPopup> popup) { CoroutineTaskManager::AddTask(Send(popup)); };
  ViewControl::OpenPopup("Custom/Popup_Info_ChangePassword", params, ViewControl::TellingIsOk(std::move(done)));
}
