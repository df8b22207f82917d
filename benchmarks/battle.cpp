#include <numeric>

#include "battle/net/pvp_game_server.h"
#include "foundation/event_bus.h"
#include "tests/support/allocations.h"

