#include "login/account/change_password_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void ChangePasswordAssist::Open(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void ChangePasswordAssist::Close() {}
