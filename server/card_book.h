#pragma once
#include "server/world.h"

// The card book: which cards a player has ever had, with the best grade of each, also after they were sold. It earns
// points, and two ladders of rewards: one for cards, one for theme points.
namespace standin {

void collectGroup(World&, Player&, int64_t group, int64_t grade);  // all of its cards, as if the player had had them
void fillBook(World&, Player&);  // of somebody who has played for long: some groups, others for each player

}  // namespace standin
