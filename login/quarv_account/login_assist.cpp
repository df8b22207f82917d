#include "login/quarv_account/login_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void LoginAssist::OpenLogin(bool, CompleteCallback done) {
  App::runOnMain([done] { done(false, "", ""); });
}
void LoginAssist::OpenQuarvAccountLogin(CompleteCallback done) {
  App::runOnMain([done] { done(false, "", ""); });
}
void LoginAssist::Close() {}
void LoginAssist::OpenIapRecoveryFaieldPopup(std::function<void(bool)> done, bool) {
  App::runOnMain([done] { done(false); });
}
