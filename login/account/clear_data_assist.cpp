#include "login/account/clear_data_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void ClearDataAssist::Open(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void ClearDataAssist::Close() {}
