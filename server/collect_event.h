#pragma once
#include "server/world.h"

namespace standin {

// Adds what a play has caught, while such an event runs. Gives how many tickets the player has now; 0: there is none.
int64_t collectTickets(World&, Player&, int64_t caught);

}  // namespace standin
