#pragma once
#include "engine/math.h"

// What is painted on the covers of songs. Drawn in covers.svg: rsvg-convert covers.svg -o covers.png
namespace demo {

constexpr int covers = 24;

// The colour of one of them; x and y go from 0 to 1, from the left upper corner. Any thread.
Color32 coverAt(int number, float x, float y);

}  // namespace demo
