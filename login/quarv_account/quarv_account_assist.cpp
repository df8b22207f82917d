#include "login/quarv_account/quarv_account_assist.h"

// Not built: cancelled.

void QuarvAccountAssist::Open(STATE, bool, bool, std::function<void(PopupResult)> done) {
  App::runOnMain([done] { done({}); });
}
