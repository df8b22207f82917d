#include "login/account/info_login_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void InfoLoginAssist::Open(std::function<void(bool, ACCOUNT_TYPE)> done, bool) {
  App::runOnMain([done] { done(false, {}); });
}
void InfoLogoutAssist::Open(std::function<void(bool, ACCOUNT_TYPE)> done) {
  App::runOnMain([done] { done(false, {}); });
}
