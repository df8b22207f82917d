#include "login/google_sign_in_control.h"

// Not built: every sign-in fails.

static void Fail(GoogleSignInControl::Callback done) {
  App::runOnMain([done] { done(SNSLoginResult(SNSLoginResult::LoginType::GOOGLE)); });
}

void GoogleSignInControl::OnSignIn(Callback done) { Fail(std::move(done)); }
void GoogleSignInControl::OnSignInSilently(Callback done) { Fail(std::move(done)); }
void GoogleSignInControl::OnSignOut() {}
bool GoogleSignInControl::IsOpened() { return false; }
bool GoogleSignInControl::ForceRefresh() { return false; }
void GoogleSignInControl::SetForceRefresh(bool) {}
