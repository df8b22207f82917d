#pragma once
#include "server/world.h"

// Tickets of events for one card out of some. The content's table "EventTickets" holds what each allows, in the words
// in which the client hears it: what it doesn't list is free.
namespace standin {

bool allowsCard(World&, int64_t ticket, int64_t card);

}  // namespace standin
