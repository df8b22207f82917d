#pragma once
#include "tools/demo/world.h"

namespace demo {

void addRecordRewards(World&);  // for many songs in a month, and for the world records of a season
void addRankings(World&);       // of some songs, and who stands in them: these players live on the server

}  // namespace demo
