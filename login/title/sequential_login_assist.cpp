#include "login/title/sequential_login_assist.h"

#include "engine/engine.h"

// Not built: it is the player's turn at once.

void SequentialLoginAssist::Open(std::function<void(bool)> done) {
  App::runOnMain([done] { done(true); });
}
void SequentialLoginAssist::Close() {}
