#pragma once
#include "server/world.h"

// Season passes: points, tiers, and what these give.
namespace standin {

void addPassPoints(World&, Player&, int64_t pass, int64_t points);

// The premium pass is a product of the store. It is sold while its time lasts, once to each player.
bool isPremiumForSale(World&, Player&, const Json& product);
Json openPremium(World&, Player&, const Json& product);  // gives how the pass stands now

}  // namespace standin
