#pragma once
#include "server/world.h"

// The one way in which players get things: into their record at once, and into the reply as the list that the client
// makes its popups of.
namespace standin {

struct Gift {
  int64_t category = -1;  // a PaymentCategory
  int64_t quantity = 0;
  std::string sub{};  // of cards and tickets the grade, "R"; of what has a look or a voice the code, "6 8" for two
  std::vector<int64_t> cards{};  // that are in the pack for certain
  int64_t code = -1;             // of tickets, -1: that of the grade; of pass points the pass
  int64_t level = 1;             // of cards
};

// False, and nothing is given, when there is no room for it: the answer says so.
bool hasRoomFor(Player&, std::span<const Gift>, Answer&);
Json rewardRecord(const std::string& tag, const Gift&, Json::Array context);  // one entry of such a list
int64_t drawCard(World&, int64_t category);  // the code of a card that such packs hold; -1: there is none
Json::Array grant(World&, Player&, const Gift&, const std::string& tag, Answer&);

}  // namespace standin
