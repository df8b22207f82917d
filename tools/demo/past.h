#pragma once
#include "server/world.h"

namespace demo {

// Makes a player of the server one of two years: records in twelve months, songs with no star to three, one without any
// other judgement than the best, scores just at the qualifying one and just below it. The game learns of it at the next
// sign-in.
void givePast(standin::World&, standin::Player&);

}  // namespace demo
