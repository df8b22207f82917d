#pragma once
#include "server/world.h"

// What players have reached beside their records, as their profiles show it.
namespace standin {

void countPlay(World&, Player&, int64_t song, bool isAllSuperPerfect);

}  // namespace standin
