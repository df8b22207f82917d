#pragma once
#include "tools/demo/world.h"

namespace demo {

void addAR(World&);  // what comes alive before the camera

}  // namespace demo
