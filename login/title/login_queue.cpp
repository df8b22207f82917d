#include "login/title/login_queue.h"

// Not built: nobody waits.

void LoginControl::SequentialLogin(std::function<void(bool)> done) {
  App::runOnMain([done] { done(true); });
}
void LoginControl::SequentialLoginCancel() {}
int64_t LoginControl::SequentialLoginID() { return 0; }
