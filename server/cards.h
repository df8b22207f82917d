#pragma once
#include "server/world.h"

// Cards as the server makes them.
namespace standin {

// A new card, with an identifier of its own. Its stats lie between the bounds of its grade and level.
Json makeCard(World&, int64_t cardID, int64_t grade, int64_t level = 1);
void drawStats(World&, Json& card);  // anew, for its present grade and level

bool isMaterial(const Json& cardRow);                   // it has no artist
const Json& typeOfArtist(World&, const Json& cardRow);  // what its artist allows; null for material

Json shortOf(Player&, int64_t objectID);  // a card as others see it; null: he doesn't own it

// The card that the player shows: whole for the profile, in short for others. -1 shows none.
void showCard(Player&, int64_t objectID);

int64_t pick(World&, std::span<const double> weights);  // the index of one; -1 when there are none

}  // namespace standin
