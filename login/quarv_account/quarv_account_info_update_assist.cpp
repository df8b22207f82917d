#include "login/quarv_account/quarv_account_info_update_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void QuarvAccountInfoUpdateAssist::Open(std::function<void()> done) { App::runOnMain(done); }
