#pragma once
#include "server/world.h"

// What other commands ask about accounts.
namespace standin {

constexpr int64_t makersOwn = 3;  // of the channels to other services, that of the maker's account service

Player* playerOf(World&, int64_t channel, const std::string& account);  // null: nobody has linked it
bool hasLinkReward(const Player&);  // the gift for having linked the maker's account waits

int refusalOfNickname(World&, const std::string&, const Player& whose);  // 0: it may be taken
Json recordOf(const Player&);                                            // as the client reads it

}  // namespace standin
