#pragma once
#include "server/world.h"

// The one way in which players get things: into their record at once, and into the reply as the list that the client
// makes its popups of.
namespace standin {

struct Gift {
  int64_t category = -1;  // a PaymentCategory
  int64_t quantity = 0;
  std::string sub{};             // of cards and tickets the grade, "R"; of pictures and backgrounds the code
  std::vector<int64_t> cards{};  // that are in the pack for certain
};

// False, and nothing is given, when there is no room for it: the answer says so.
bool hasRoomFor(Player&, std::span<const Gift>, Answer&);
Json::Array grant(World&, Player&, const Gift&, const std::string& tag, Answer&);

}  // namespace standin
