#include "login/quarv_account/login_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/system_control.h"
#include "app/uri_execute.h"
#include "content/extra_resources.h"
#include "foundation/task_manager.h"
#include "login/login_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "login/quarv_account/screens/login_popup.h"
#include "login/show_rewards.h"
#include "net/error_router.h"
#include "net/network_control.h"
#include "wallet/text_lengths.h"

namespace {

using StringExtension::EmailType;
using ViewControl::Texts;

constexpr Texts signIn{110101001, 110102001, 0, 110104001};
constexpr Texts signedIn{110201001, 110202001, 110203001, 110204001};
constexpr Texts refused{110301001, 110302001, 110303001, 110304001};  // unknown player and wrong password
constexpr Texts gifts{30121001, 30122001, 15, 30124001};
constexpr Texts notSettled{123501001, 123502001, 123503001, 123504001, 123504002};
constexpr Texts findAccount{0, 114004345, 114004346, 21600000, 114004349};
constexpr int32_t findID = 114004347, findPassword = 114004348;

Shared<LoginPopup::Params> MakeParams(int32_t nameHeader, int32_t namePlaceHolder, TextLimits name,
                                      TextLimits password) {
  auto params = std::make_shared<LoginPopup::Params>();
  signIn.Fill(*params);
  params->nameHeader = nameHeader;
  params->defaultInputValues = {
      {.characterLimit = name.most,     .placeHolder = LocaleControl::GetString(namePlaceHolder)},
      {.characterLimit = password.most, .placeHolder = LocaleControl::GetString(111803002)      }
  };
  return params;
}

// --- Members

Task LogIn(Ref<AccountPopup> popup, bool isQuarvAccount) {
  using Entered = std::pair<int32_t, std::optional<ProvideList>>;
  LoadingIndicator::Active();
  auto [result, rewards] = co_await answered<Entered>([&](auto done) {
    LoginControl::Login(AuthProvider::MEMBERSHIP, SNSPlatformType::NONE, popup->GetInputString(0),
                        popup->GetInputString(1), false,
                        [done](int32_t result, auto rewards) { done({result, std::move(rewards)}); });
  });
  LoadingIndicator::Complete();

  switch (result) {
    case 1000:
      if (!isQuarvAccount) co_await answered([](auto done) { ViewControl::Notice{signedIn}(done); });
      if (rewards) co_await ShowRewards(*rewards, gifts);  // of a purchase that is settled now
      if (popup) popup->OnOk();
      break;
    case -30001:
      co_await answered<bool>([](auto done) { LoginAssist::OpenIapRecoveryFaieldPopup(done, true); });
      SystemControl::Reset();
      break;
    case -5002:
    case -3002:
      co_await answered([](auto done) { ViewControl::Notice{refused}(done); });
      if (popup) popup->Return({1});
      break;
    default:
      ApiExceptControl::Except(0);
  }
}

void OpenForgottenPage(Ref<LoginPopup> popup) {
  using enum UriExecuteControl::URI_NETWORK_ERROR_POPUP_CALLBACK_TYPE;
  auto page = ExtraResourceControl::Find(ExtraResourceCodes::FORGOT_PASSWORD_WEB_PAGE);
  if (!page) return;
  UriExecuteControl::OpenUrlSafe(page->Url(), false, 0.5, {}, [popup](auto notice) {
    if (!popup) return;
    if (notice == OPEN)
      popup->Hide();
    else
      popup->Show();
  });
}

// --- The maker's accounts

struct Found {
  bool isOk = false;
  int32_t index = 0;
  std::string text{};
};
answered<Found> Asked(const char* name, Shared<PopupParams> params) {
  return answered<Found>([=](auto done) {
    ViewControl::OpenPopup(name, params, [done](Ref<Popup> popup, const PopupResult& result) {
      auto input = popup ? popup.as<InputPopup>() : nullptr;
      done({result.isOk, result.selectedButtonIndex, input ? input->InputString() : ""});
    });
  });
}

Shared<InputPopupParams> AskForAddress(int32_t title) {
  auto params = std::make_shared<InputPopupParams>();
  Texts{0, title, 114004352, 21600000, 114004349}.Fill(*params);
  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {{.placeHolder = LocaleControl::GetString(114004353)}};
  return params;
}

Task FindAccount(Ref<LoginPopup> form) {
  form->Hide();
  for (bool isFound = false; !isFound;) {
    auto choice = co_await Asked("Custom/Popup_FindQuarvAccountInfo", findAccount.Params());
    if (!choice.isOk) break;
    bool isID = choice.index == 1;
    auto address = co_await Asked("Custom/Popup_Input_Email", AskForAddress(isID ? findID : findPassword));
    if (!address.isOk) continue;

    auto region = NetworkControl::Region();
    isFound = co_await answered<bool>([&](auto done) {
      if (isID)
        QuarvAccountControl::FindID(address.text, region, done);
      else
        QuarvAccountControl::FindPassword(address.text, region, done, true);
    });
    if (isFound)
      co_await answered<bool>(
          [&](auto done) { ViewControl::OpenLocalePopupMessageFormat(isID ? 1021 : 1022, address.text, done); });
  }
  if (form) form->Show();
}

}  // namespace

void LoginAssist::OpenLogin(bool isQuarvAccount, CompleteCallback done) {
  TextLimits limits{LoginControl::PasswordMinLength, LoginControl::PasswordMaxLength};
  auto params = MakeParams(110103001, 111803001, {}, limits);
  auto type = isQuarvAccount ? EmailType::Quarv : EmailType::Regular;
  params->judge = [=](const AccountPopup& popup) {
    return JudgeAddressAndPassword(popup.GetInputString(0), popup.GetInputString(1), type, limits);
  };
  params->send = [=](Ref<AccountPopup> popup) { CoroutineTaskManager::AddTask(LogIn(popup, isQuarvAccount)); };
  params->forgot = &OpenForgottenPage;
  ViewControl::OpenPopup("Custom/Popup_Login", params,
                         ViewControl::TellingIsOk([done = std::move(done)](bool isOk) { done(isOk, "", ""); }));
}

void LoginAssist::OpenQuarvAccountLogin(CompleteCallback done) {
  TextLimits id{LoginControl::QuarvAccountID_MinLength, LoginControl::QuarvAccountID_MaxLength};
  TextLimits password{LoginControl::QuarvAccountPassword_MinOldLength, LoginControl::QuarvAccountPassword_MaxLength};
  auto params = MakeParams(114004336, 114004338, id, password);
  params->verify = fmt::format("{}\n{}", LocaleControl::GetString(114004359), LocaleControl::GetString(200110008));
  params->judge = [=](const AccountPopup& popup) {
    return Verdict{StringExtension::IsValidID(popup.GetInputString(0), id.least, id.most) &&
                   password.Hold(popup.GetInputString(1))};
  };
  params->forgot = [](Ref<LoginPopup> popup) { CoroutineTaskManager::AddTask(FindAccount(popup)); };
  ViewControl::OpenPopup("Custom/Popup_Login", params,
                         [done = std::move(done)](Ref<Popup> popup, const PopupResult& result) {
                           auto typed = popup ? popup.as<LoginPopup>() : nullptr;
                           if (typed)
                             done(result.isOk, typed->GetInputString(0), typed->GetInputString(1));
                           else
                             done(false, "", "");
                         });
}

void LoginAssist::OpenIapRecoveryFaieldPopup(std::function<void(bool)> done, bool showCancelButton) {
  auto params = notSettled.Params();
  if (!showCancelButton) params->btnCancelText.clear();
  ViewControl::OpenNoticePopup(params, std::move(done));
}
