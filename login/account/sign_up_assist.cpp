#include "login/account/sign_up_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void SignUpAssist::Open(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void SignUpAssist::Close() {}
void SignUpAssist::OpenServerErrorPopup(std::function<void()> closed) { App::runOnMain(closed); }
