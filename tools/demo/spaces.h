#pragma once
#include "tools/demo/world.h"

// What the cards of special themes stand in: a park by day, from 6 hours on, and by night, from 18 hours on. Drawn in
// park.svg: rsvg-convert park.svg -o park.png
namespace demo {

std::string parkSpace(World&);  // gives the address
std::string placeInPark();      // of an artist's picture of 360 x 506, as rows of cards name it

}  // namespace demo
