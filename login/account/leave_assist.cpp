#include "login/account/leave_assist.h"

#include "app/texts/allowed_letters.h"
#include "foundation/task_manager.h"
#include "login/account/account_popup.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "login/rules/nickname.h"
#include "wallet/text_lengths.h"
#include "wallet/user_control.h"
#include "wallet/user_profile.h"

namespace {

using ViewControl::Texts;

constexpr Texts member{111901001, 111902001, 0, 111904001, 111904002};
constexpr Texts guest{112201001, 112202001, 112203001, 112204001, 112204002};
constexpr Texts otherName{112301001, 112302001, 112303001, 112304001};
constexpr ViewControl::Notice left{
    {112001001, 112002001, 112003001, 112004001}
};
constexpr AccountRequest::Refusal memberRefusals[] = {
    {-3002, {112101001, 112102001, 112103001, 112104001}},
};
constexpr AccountRequest::Refusal guestRefusals[] = {
    {-3002, otherName},
};

Task LeaveAsMember(Ref<AccountPopup> popup) {
  auto password = popup->GetInputString(0);
  return AccountRequest::Run(
      {
          .ask = [=](auto done) { UserControl::Leave(true, password, done); },
          .success = left,
          .refusals = memberRefusals,
          .emptied = {0, 1}
  },
      popup);
}

void LeaveByToken(std::function<void(int32_t)> done) {
  UserControl::Leave(false, LoginControl::LoginAccessToken(), std::move(done));
}

// A guest has no password to show that it is really they.
Task LeaveAsGuest(Ref<AccountPopup> popup) {
  bool isOwnName = popup->InputString() == UserControl::Nickname();
  return AccountRequest::Run({.ask =
                                  [=](auto done) {
                                    if (!isOwnName) return done(-3002);
                                    QuarvAccountControl::SendWithToken(&LeaveByToken, done);
                                  },
                              .success = left,
                              .refusals = guestRefusals,
                              .emptied = {0}},
                             popup);
}

void OpenMemberPopup(std::function<void(bool)> done) {
  auto params = std::make_shared<AccountPopup::Params>();
  member.Fill(*params);
  params->email = LoginControl::AccountCode();
  TextLimits limits{LoginControl::PasswordMinLength, LoginControl::PasswordMaxLength};
  params->defaultInputValues.assign(2, {.characterLimit = limits.most});
  params->judge = [limits](const AccountPopup& popup) {
    return JudgeLeaving(popup.GetInputString(0), popup.GetInputString(1), limits);
  };
  params->send = [](Ref<AccountPopup> popup) { CoroutineTaskManager::AddTask(LeaveAsMember(popup)); };
  ViewControl::OpenPopup("Custom/Popup_Leave_Regular", params, ViewControl::TellingIsOk(std::move(done)));
}

void OpenGuestPopup(std::function<void(bool)> done) {
  auto params = std::make_shared<AccountPopup::Params>();
  guest.Fill(*params);
  TextLimits limits{LoginControl::NicknameMinLength, LoginControl::NicknameMaxLength};
  params->defaultInputValues = {{.characterLimit = limits.most + 1}};
  params->endEditCallback = {[limits](Ref<InputPopup> popup, const std::string& text) {
    popup->SetInputString(InputControl::Filtering(CutNickname(text, limits.most)));
  }};
  params->judge = [limits](const AccountPopup& popup) { return JudgeLeavingGuest(popup.InputString(), limits); };
  params->send = [](Ref<AccountPopup> popup) { CoroutineTaskManager::AddTask(LeaveAsGuest(popup)); };
  ViewControl::OpenPopup("Custom/Popup_Leave_Guest", params, ViewControl::TellingIsOk(std::move(done)));
}

}  // namespace

void LeaveAssist::Open(bool isMember, std::function<void(bool)> done) {
  if (isMember)
    OpenMemberPopup(std::move(done));
  else
    OpenGuestPopup(std::move(done));
}
