#include "login/account/change_email_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void ChangeEmailAssist::Open(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void ChangeEmailAssist::Close() {}
