#pragma once
#include "server/world.h"

namespace standin {

void sendDailyPacks(World&, Player&);  // those of memberships, up to today

}  // namespace standin
