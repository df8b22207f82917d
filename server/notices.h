#pragma once
#include "server/world.h"

// What the operators announce to all players.
namespace standin {

Json noticesOf(World&);                                // "simpleNotice" and "version", as some replies carry them
void announce(World&, std::string_view announcement);  // one more: a SimpleNotice; throws JsonError

}  // namespace standin
