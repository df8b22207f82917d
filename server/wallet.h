#pragma once
#include "data/game_config.h"
#include "server/world.h"

// What players can spend.
namespace standin {

int64_t setting(World&, GameConfig, int64_t otherwise);

// The headphones that have come back by now. Whoever gives some asks for them first: with enough of them none come
// back.
void recharge(World&, Player&);

// "diamond", "rhythmPoint", "headphone", "quarvCoin": the paid part goes first. False, and nothing is taken, when both
// parts together aren't enough.
bool pay(Player&, const std::string& currency, int64_t amount);
bool useHeadphones(World&, Player&, int64_t count);  // for a play: those that have come back count

}  // namespace standin
