#include "login/quarv_account/quarv_account_control.h"

// Not built: the service doesn't answer, and nobody is signed in.

void QuarvAccountControl::GetInfo(std::string, std::function<void(bool, std::optional<Info>)> done) {
  App::runOnMain([done] { done(false, {}); });
}
void QuarvAccountControl::RefreshAccessToken(bool, std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void QuarvAccountControl::DeleteQuarvAccountData() {}
std::string QuarvAccountControl::GetToken() { return ""; }
std::string QuarvAccountControl::GetEmail() { return ""; }
std::string QuarvAccountControl::GetUserID() { return ""; }
bool QuarvAccountControl::GetMailing() { return true; }
bool QuarvAccountControl::GetIsLinked() { return false; }
bool QuarvAccountControl::GetEnableReward() { return false; }
void QuarvAccountControl::SetEnableReward(bool) {}
void QuarvAccountControl::RequestQuarvAccountReward(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
