/*
 * Lets a member replace the e-mail address, confirmed with the password. Open prepares the popup
 * with its judge and its sender; at OK the sender starts a task that makes the request through
 * AccountRequest::Run. Field 0 is the new address and field 1 the password, and judge, request and
 * emptied fields all rely on this order.
 */
#include "login/account/change_email_assist.h"

#include "foundation/task_manager.h"
#include "login/account/account_popup.h"
#include "login/account_link.h"
#include "wallet/text_lengths.h"

namespace {

using ViewControl::Texts;

constexpr Texts change{111001001, 111002001, 0, 111004001};
constexpr ViewControl::Notice changed{
    {111101001, 111002001, 111103001, 111104001}
};
// Kept at namespace scope because the running request only holds a span of it. The entry with
// `true` puts the typed address before its message.
constexpr AccountRequest::Refusal refusals[] = {
    {-3008, {111201001, 111002001, 111703002, 111204001}},
    {-3006, {111201001, 111002001, 111203002, 111204001}, true},
    {-3002, {111201001, 111002001, 111203001, 111204001}},
};

Task Send(Ref<AccountPopup> popup) {
  // Both texts are copied, as the request outlives this call. After a refusal just the password is
  // emptied, so the address can be corrected.
  auto email = popup->GetInputString(0), password = popup->GetInputString(1);
  return AccountRequest::Run({.ask = [=](auto done) { LoginControl::ChangeEmail(email, password, done); },
                              .success = changed,
                              .refusals = refusals,
                              .emptied = {1},
                              .address = email},
                             popup);
}

}  // namespace

void ChangeEmailAssist::Open(std::function<void(bool)> done) {
  auto params = std::make_shared<AccountPopup::Params>();
  change.Fill(*params);
  params->email = LoginControl::AccountCode();
  TextLimits limits{LoginControl::PasswordMinLength, LoginControl::PasswordMaxLength};
  // The character limit applies to the password alone; the address has none here.
  params->defaultInputValues = {{}, {.characterLimit = limits.most}};
  // The judge runs long after Open has returned, so it holds its own copy of the limits.
  params->judge = [limits](const AccountPopup& popup) {
    return JudgeAddressAndPassword(popup.GetInputString(0), popup.GetInputString(1),
                                   StringExtension::EmailType::Regular, limits);
  };
  params->send = [](Ref<AccountPopup> popup) { CoroutineTaskManager::AddTask(Send(popup)); };
  ViewControl::OpenPopup("Custom/Popup_Info_ChangeEmail", params, ViewControl::TellingIsOk(std::move(done)));
}
