#pragma once
#include "tools/demo/world.h"

// Pictures of the game's own screens, on which a ring shows what a text speaks of. They lie in screens/, and `take`
// there brings new ones from the tours when the screens look different.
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
