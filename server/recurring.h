#pragma once
#include "server/player.h"

// Each season has its pass, events, attendance sheet and offers under the codes of the one before. So the server keeps
// what a player has done with such a row under its code and its beginning: the next one is new, and none forgets.
namespace standin {

// When the row began for this player: what is for the returning begins with each return. 0: it comes once, as what is
// for newcomers and live themes do.
int64_t beginOf(const Player&, const Json& row);
std::string keyOf(const Player&, const Json& row);

}  // namespace standin
