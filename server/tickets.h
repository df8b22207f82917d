#pragma once
#include "server/grant.h"

// Tickets for cards of the player's choice.
namespace standin {

// What the player gets who chooses the card for that ticket; nothing when it can't be chosen now.
std::optional<Gift> chosenFor(World&, const Gift& ticket, int64_t card);

}  // namespace standin
