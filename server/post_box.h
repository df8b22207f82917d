#pragma once
#include "server/words.h"
#include "server/world.h"

namespace standin {

struct Gift;

struct Mail {
  Words subject, description;
  std::string_view sender = "";
  int type = 0;
  int64_t item = -1, quantity = 0;
  std::string_view sub = "";
  int64_t lasts = 0;                  // ms; 0: for ever
  std::array<int64_t, 5> cards = {};  // that are in the pack
  int64_t ticket = -1;                // of an event
};
void sendMail(World&, Player&, const Mail&);           // in the language that the player has chosen
void mailPack(World&, Player&, const Gift&, Answer&);  // for which the inventory has no room; the client is told

}  // namespace standin
