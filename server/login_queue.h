#pragma once
#include "server/http.h"

namespace standin {

// The waiting line before the game server: "/queue/enter/REAL" gives a ticket, "/queue/leave/REAL" takes it back. The
// client looks at no refusal of these, so each is an error in the log.
class LoginQueue {
 public:
  HttpReply answer(const HttpRequest&, int32_t ahead);  // so many players wait already

 private:
  int64_t lastTicket_ = 0;
  std::set<int64_t> tickets_;
};

}  // namespace standin
