#pragma once
#include "tools/demo/world.h"

// Pictures of the game's own screens, on which a ring shows what a text speaks of. The screens lie in screens/: taken
// by tours, as JPEG files of 960 x 540. The text that a tour leaves beside its picture tells where everything stands.
namespace demo {

struct Place {  // its middle and its size, in units of the screen
  float x, y, width, height;
};

struct Shown {
  const char* screen;             // its file's name
  std::array<Place, 2> places{};  // the second is there when it has a size: then both are numbered
};

// The address. With a caption all else is darker, so that it can be read there.
std::string shown(World&, const std::string& name, const Shown&, const std::string& caption = "");

}  // namespace demo
