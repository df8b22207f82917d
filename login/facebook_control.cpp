#include "login/facebook_control.h"

// Not built: every sign-in fails.

void FacebookControl::OnSignIn(Callback done, bool) {
  App::runOnMain([done] { done(SNSLoginResult(SNSLoginResult::LoginType::FACEBOOK)); });
}
void FacebookControl::OnSignOut() {}
bool FacebookControl::IsOpened() { return false; }
bool FacebookControl::IsSignIn() { return false; }
std::string FacebookControl::GetUserUniqueID() { return ""; }
