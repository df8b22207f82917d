#include "login/member_aside.h"

#include "foundation/string.h"
#include "login/login_control.h"

using engine::secrets;

namespace {

constexpr const char *account = "aside.account", *secret = "aside.secret", *number = "aside.number";

}  // namespace

void MemberAside::Put() {
  secrets().setText(account, LoginControl::AccountCode());
  secrets().setText(secret, LoginControl::LoginAccessToken());
  secrets().setText(number, std::to_string(LoginControl::AuthObjectId()));
  secrets().save();
}

bool MemberAside::IsThere() { return secrets().has(account); }

void MemberAside::TakeBack() {
  if (!IsThere()) return;
  LoginControl::ClearAccount(true);
  LoginControl::SetupAccount(AuthProvider::MEMBERSHIP, SNSPlatformType::NONE, secrets().getText(account),
                             secrets().getText(secret));
  LoginControl::SetAuthObjectId(StringExtension::TryParse<int64_t>(secrets().getText(number)).value_or(0));
}

void MemberAside::Forget() {
  for (auto key : {account, secret, number}) secrets().remove(key);
  secrets().save();
}
