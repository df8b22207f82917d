#include "login/account/leave_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void LeaveAssist::Open(bool, std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void LeaveAssist::Close() {}
