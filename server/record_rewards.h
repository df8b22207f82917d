#pragma once
#include "server/world.h"

namespace standin {

// What the records of songs have earned in months and seasons that are over since the player was last here, by mail.
void sendRecordRewards(World&, Player&);

}  // namespace standin
