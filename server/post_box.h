#pragma once
#include "server/world.h"

namespace standin {

struct Mail {
  std::string_view subject, description, sender = "";
  int type = 0;
  int64_t item = -1, quantity = 0;
  std::string_view sub = "";
  int64_t lasts = 0;  // ms; 0: for ever
};
void sendMail(World&, Player&, const Mail&);

}  // namespace standin
