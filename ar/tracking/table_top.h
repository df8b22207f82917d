#pragma once
#include "engine/math.h"

// What the stand-in of a phone's camera sees: a table at night, with a lamp's light, a mug and headphones. All of it is
// blurred, since the tracker takes corners for parts of a picture.
std::vector<Color32> PaintTableTop();  // a frame, row 0 is the lowest
