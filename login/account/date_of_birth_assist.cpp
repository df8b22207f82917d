#include "login/account/date_of_birth_assist.h"

#include "engine/engine.h"

// Not built: cancelled.

void DateOfBirthAssist::Open(std::function<void(bool)> done) {
  App::runOnMain([done] { done(false); });
}
void DateOfBirthAssist::Close() {}
