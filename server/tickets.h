#pragma once
#include "server/grant.h"

// Tickets for cards of the player's choice.
namespace standin {

// Whether that ticket can be used for the card now.
bool canBeChosen(World&, const Gift& ticket, int64_t card);

}  // namespace standin
