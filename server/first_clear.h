#pragma once
#include "server/world.h"

// The first clear of a song offers a card. It waits here: the player may have another one drawn, and takes it at last.
namespace standin {

void offerCard(World&, Player&, Answer&);    // adds it to a completion's answer
void deliverCard(World&, Player&, Answer&);  // the game has moved on without taking it: it isn't lost

}  // namespace standin
