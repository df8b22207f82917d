#pragma once
#include "tools/demo/world.h"

namespace demo {

void addSongContents(World&);  // pictures and videos of songs, each behind a mission

}  // namespace demo
