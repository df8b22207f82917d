#pragma once
#include "tools/demo/world.h"

namespace demo {

void addFullHelp(World&);  // the pictures that fill the screen, and those of the help scene
void addNotices(World&);   // what is announced, and what an update brings

}  // namespace demo
