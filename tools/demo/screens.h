#pragma once
#include "tools/demo/world.h"

// Pictures of the game's own screens, on which a ring shows what a text speaks of. They lie in screens/ by language,
// and `take` there brings new ones from the tours when the screens look different.
namespace demo {

struct Place {  // its middle and its size, in units of the screen
  float x, y, width, height;
};

struct Shown {
  using Places = std::array<Place, 2>;  // the second is there when it has a size: then both are numbered

  const char* screen;          // its file's name
  Places korean{}, english{};  // what a button says decides how large it is
};

// The address. With a caption all else is darker, so that it can be read there.
std::string shown(World&, const std::string& name, const Shown&, Language, const std::string& caption = "");

}  // namespace demo
