#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/system_control.h"
#include "app/texts/locale.h"
#include "device/tracking/tracking_control.h"
#include "engine/store.h"
#include "events/attendance/playtime_control.h"
#include "login/account/info_login_assist.h"
#include "login/account/leave_assist.h"
#include "login/account_link.h"
#include "login/apple_login_control.h"
#include "login/facebook_control.h"
#include "login/google_sign_in_control.h"
#include "login/quarv_account/quarv_account_control.h"
#include "settings/setting_flows.h"

namespace {

using SettingFlows::Page;

// What the player's account is linked to.
struct Linked {
  ACCOUNT_TYPE type;
  const char* name;      // in reports
  const char* signOut;   // the popup that tells what disconnecting means
  const char* mustStay;  // the popup that asks to disconnect first; null: the account can be deleted as it is
};
constexpr Linked links[] = {
    {ACCOUNT_TYPE::RegularQuarvAccount, "quarvAccount", "Popup_QuarvSign_Out",    nullptr                       },
    {ACCOUNT_TYPE::RegularGoogle,       "google",       "Popup_GoogleSign_Out",   "Popup_GoogleSignState_1Btn"  },
    {ACCOUNT_TYPE::RegularFacebook,     "facebook",     "Popup_FacebookSign_Out", "Popup_FacebookSignState_1Btn"},
    {ACCOUNT_TYPE::RegularApple,        "apple",        "Popup_AppleSign_Out",    "Popup_AppleSignState_1Btn"   },
};
const Linked& Find(ACCOUNT_TYPE type) { return links[size_t(type)]; }

const Linked* Present() {  // null: nothing, for a guest or a member
  if (LoginControl::IsQuarvAccount()) return &Find(ACCOUNT_TYPE::RegularQuarvAccount);
  if (LoginControl::IsGoogle()) return &Find(ACCOUNT_TYPE::RegularGoogle);
  if (LoginControl::IsFacebook()) return &Find(ACCOUNT_TYPE::RegularFacebook);
  return LoginControl::IsAppleAccount() ? &Find(ACCOUNT_TYPE::RegularApple) : nullptr;
}

void Report(const Linked& from, std::string_view to) {
  auto change = fmt::format("{}_{}", from.name, to);
  TrackingControl::TrackEvent({
      .category = "08_connecting",
      .name = "ChangeLoginType",
      .parameter1 = change,
      .values = {{"total_quantity", 1}, {change, 1}}
  });
}

void SignOutOnDevice(ACCOUNT_TYPE type) {
  if (type == ACCOUNT_TYPE::RegularGoogle) GoogleSignInControl::OnSignOut();
  if (type == ACCOUNT_TYPE::RegularFacebook) FacebookControl::OnSignOut();
  if (type == ACCOUNT_TYPE::RegularApple) AppleLoginControl::Close(true);
}

// --- The two questions before an account is disconnected

struct Question {
  int32_t icon, title, first, second, cancel = 0, ok = 0;
};
constexpr Question makersWarning{30101001, 10700140, 114004010, 114004007};
constexpr Question makersCheck{30101001, 10700140, 114004006, 114004007, 114004009, 114004008};

Shared<PopupParams> ParamsOf(const Question& question) {
  auto T = [](int32_t code) { return LocaleControl::GetString(code); };
  auto params = std::make_shared<PopupParams>();
  params->icon = T(question.icon);
  params->title = T(question.title);
  params->messageList = {T(question.first), T(question.second)};
  params->btnCancelText = T(question.cancel);
  params->btnOkText = T(question.ok);
  return params;
}
Shared<PopupParams> ParamsOf(int32_t popup) {
  auto params = std::make_shared<PopupParams>();
  auto texts = LocalePopupControl::Find(popup);
  if (!texts) return params;
  params->icon = texts->Icon();
  params->title = texts->Title();
  params->messageList = {texts->GetMessage(0), texts->GetMessage(1)};
  params->btnCancelText = texts->GetButton(0);
  params->btnOkText = texts->GetButton(1);
  return params;
}

auto Asked(const std::string& popup, Shared<PopupParams> params) {
  return answered<bool>([popup, params = std::move(params)](auto done) {
    ViewControl::OpenPopup("Custom/" + popup, params, ViewControl::TellingIsOk(done));
  });
}

Task DisconnectFrom(Page page, Linked link) {
  bool isMakers = link.type == ACCOUNT_TYPE::RegularQuarvAccount;
  if (link.type == ACCOUNT_TYPE::RegularApple) {
    LoadingIndicator::Active();
    bool isRevoked = co_await answered<bool>([](auto done) { LoginControl::DeleteAppleToken(done); });
    LoadingIndicator::Complete();
    if (!isRevoked) co_return;
  }
  bool isDone = co_await answered<bool>([isMakers](auto done) {
    isMakers ? LoginControl::DisconnectQuarvAccount(done) : LoginControl::DisconnectSNS(done);
  });
  // Not before: after a refusal the account is linked as it was, and its sign-in has to be renewed some day.
  if (isDone && isMakers) QuarvAccountControl::DeleteQuarvAccountData();
  Report(link, "guest");
  if (isDone) page->Refresh();
}

}  // namespace

Task SettingFlows::Disconnect(Page page) {
  constexpr int32_t warning = 38, check = 39;
  auto present = Present();
  if (!present) co_return;
  Linked link = *present;
  bool isMakers = link.type == ACCOUNT_TYPE::RegularQuarvAccount;
  if (isMakers && !QuarvAccountControl::IsEnableQuarvAccount) co_return;

  page->Hide();
  auto params = isMakers ? ParamsOf(makersWarning) : ParamsOf(warning);
  params->btnCancelText.clear();
  params->btnOkText = LocaleControl::GetString(21600000);
  bool goesOn = co_await Asked(link.signOut, params);
  if (goesOn) goesOn = co_await Asked("Popup_2Text_2Btn", isMakers ? ParamsOf(makersCheck) : ParamsOf(check));
  page->Show();
  if (!goesOn) co_return;
  SignOutOnDevice(link.type);
  co_await DisconnectFrom(page, link);
}

Task SettingFlows::Logout(Page page) {
  page->Hide();
  std::optional<ACCOUNT_TYPE> from;
  co_await answered<>([&from](auto done) {
    InfoLogoutAssist::Open([&from, done](bool isOk, ACCOUNT_TYPE type) {
      if (isOk) from = type;
      done();
    });
  });
  page->Show();
  if (!from) co_return;
  LoginControl::strChangeLogin.clear();
  LoginControl::isChangeLogin = false;
  PlaytimeAttendanceControl::SetupPlayTimePrefabs(0);
  engine::preferences().remove("uyts");  // the time played of whoever plays next
  Report(Find(*from), "logout");
  SignOutOnDevice(*from);
  LoginControl::ClearAccount(true);
  SystemControl::Reset();
}

Task SettingFlows::Leave(Page page) {
  constexpr int32_t disconnectFirst = 40;
  page->Hide();
  auto present = Present();
  if (present && present->mustStay) {
    auto params = ParamsOf(disconnectFirst);
    params->btnOkText = std::exchange(params->btnCancelText, "");  // it has one button
    co_await Asked(present->mustStay, params);
    co_return page->Show();
  }
  bool isDeleted = co_await answered<bool>([](auto done) { LeaveAssist::Open(LoginControl::IsMembership(), done); });
  page->Show();
  if (!isDeleted) co_return;
  page->Close();
  SystemControl::Reset();
}
