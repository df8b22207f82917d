#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/notices/account.h"
#include "app/popups/notices/network.h"
#include "app/popups/view_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "device/platform/platform.h"
#include "login/account/info_login_assist.h"
#include "login/account/sign_up_assist.h"
#include "login/account_link.h"
#include "login/apple_login_control.h"
#include "login/facebook_control.h"
#include "login/google_sign_in_control.h"
#include "login/quarv_account/quarv_account_assist.h"
#include "login/quarv_account/quarv_account_control.h"
#include "login/quarv_account/quarv_account_info_update_assist.h"
#include "net/response_code.h"
#include "settings/setting_flows.h"

namespace {

using SettingFlows::Page;

// Who the player is at an outside platform. Its token goes to the server and nowhere else.
struct Identity {
  bool isSuccess = false;
  std::string account{}, token{};
  int32_t trouble = 0;  // the popup that tells why it failed; 0: none
};
using OnIdentity = std::function<void(Identity)>;

struct Platform {
  SNSPlatformType type;
  void (*signIn)(OnIdentity);
  void (*signOut)();
  LoginControl::ConnectingStep step;
};

void SignInGoogle(OnIdentity done) {
  GoogleSignInControl::OnSignIn([done](const SNSLoginResult& result) {
    constexpr int32_t failed = 55;
    auto& google = *result.googleResult;
    done({google.isSuccess, google.email, google.idToken, failed});
  });
}
void SignInFacebook(OnIdentity done) {
  FacebookControl::OnSignIn([done](const SNSLoginResult& result) {
    auto& facebook = *result.facebookResult;
    done({facebook.isSuccess, FacebookControl::AccountOf(facebook), facebook.accessToken});
  });
}
void SignInApple(OnIdentity done) {
  AppleLoginControl::Open(false, [done](const SNSLoginResult& result) {
    constexpr int32_t systemTooOld = 1002;
    auto& apple = *result.appleResult;
    done({apple.isSuccess, apple.userId, apple.GetAuthorizationCode(), apple.error == "NEED_IOS13" ? systemTooOld : 0});
  });
}

constexpr Platform google{SNSPlatformType::GOOGLE, &SignInGoogle, &GoogleSignInControl::OnSignOut,
                          LoginControl::ConnectingGoogleStep};
constexpr Platform facebook{SNSPlatformType::FACEBOOK, &SignInFacebook, &FacebookControl::OnSignOut,
                            LoginControl::ConnectingFacebookStep};
constexpr Platform apple{SNSPlatformType::APPLE, &SignInApple, [] { AppleLoginControl::Close(true); },
                         LoginControl::ConnectingAppleStep};

auto Told(int32_t popup) {
  return answered<bool>([popup](auto done) { ViewControl::OpenLocalePopup(popup, done); });
}

// The platform's account belongs to another player already, whom this device can go on with.
Task OfferOther(Page page, Platform platform) {
  constexpr int32_t playAsOther = 50;
  bool isWanted = co_await Told(playAsOther);
  LoadingIndicator::Complete();
  if (isWanted) {
    LoginControl::ClearAccount(true);
    platform.step.Set(LoginControl::ConnectingLogin);
    co_return SystemControl::Reset();
  }
  platform.signOut();
  page->Show();
  page->Refresh();
}

Task LinkTo(Page page, Platform platform) {
  constexpr int32_t tokenRefused = -3103, belongsToOther = -3104, isLinked = 47;
  LoadingIndicator::Active();
  page->Hide();
  auto who = co_await answered<Identity>(platform.signIn);
  if (!who.isSuccess) {
    LoadingIndicator::Complete();
    if (who.trouble) co_await Told(who.trouble);
    co_return page->Show();
  }
  auto result = co_await answered<int32_t>(
      [&](auto done) { LoginControl::ConnectSNS(platform.type, who.account, who.token, done); });
  if (result == belongsToOther) {
    co_await OfferOther(page, platform);
    co_return;
  }
  if (result == ResponseCode::OK) {
    co_await Told(isLinked);
  } else {
    co_await answered<>(&SignUpAssist::OpenServerErrorPopup);
    platform.signOut();
    if (platform.type == SNSPlatformType::GOOGLE && result == tokenRefused) GoogleSignInControl::SetForceRefresh(true);
  }
  LoadingIndicator::Complete();
  page->Show();
  page->Refresh();
}

void TellNotOffered() { Toast::Active(LocaleControl::GetString(40103088)); }

Task LinkToMaker(Page page) {
  using Assist = QuarvAccountAssist;
  constexpr int32_t welcome = 1017, beginsAnew = 1032;
  page->Hide();
  auto joined = co_await answered<Assist::PopupResult>(
      [](auto done) { Assist::Open(Assist::STATE::SELECT_LOGIN_TYPE, true, true, done); });
  if (joined.state != Assist::RESULT_STATE::SUCCESS || !joined.HasQuarvAccountData()) co_return page->Show();
  auto account = *joined.snsLoginResult->quarvResult;
  if (!account.isRestartSystem && account.isCreateAccount)
    co_await answered<>([](auto done) { ViewControl::OpenQuarvAccountJoinComplete(done); });
  else
    co_await answered<bool>(
        [&](auto done) { ViewControl::OpenLocalePopupMessageFormat(welcome, account.user_id, done); });
  if (account.isRestartSystem) co_await Told(beginsAnew);
  page->Close();
  if (account.isRestartSystem) SystemControl::Reset();
}

}  // namespace

Task SettingFlows::Link(Page page) {
  for (;;) {
    page->Hide();
    std::optional<ACCOUNT_TYPE> type;
    co_await answered<>([&type](auto done) {
      InfoLoginAssist::Open(
          [&type, done](bool isOk, ACCOUNT_TYPE chosen) {
            if (isOk) type = chosen;
            done();
          },
          true);
    });
    page->Show();
    if (!type) co_return;
    if (type == ACCOUNT_TYPE::RegularGoogle) co_return co_await LinkTo(page, google);
    if (type == ACCOUNT_TYPE::RegularFacebook) co_return co_await LinkTo(page, facebook);
    if (type == ACCOUNT_TYPE::RegularApple) co_return co_await LinkTo(page, apple);
    if (QuarvAccountControl::IsEnableQuarvAccount) co_return co_await LinkToMaker(page);
    TellNotOffered();
  }
}

Task SettingFlows::JoinMaker(Page page) {
  if (!QuarvAccountControl::IsEnableQuarvAccount) co_return TellNotOffered();
  co_await LinkToMaker(page);
}

void SettingFlows::ShowMyGames(Page page) {
  if (NetworkStatusCheck::CheckStatus()) return QuarvAccountControl::ViewMyGamePage();
  page->Hide();
  ViewControl::OpenNetworkNotConnectedPopup_OneBtn_OK([page](Ref<Popup>, const PopupResult&) {
    if (page) page->Show();
  });
}

Task SettingFlows::UpdateMaker(Page page) {
  page->Hide();
  co_await answered<>(&QuarvAccountInfoUpdateAssist::Open);
  page->Show();
}
