#pragma once
#include "tools/demo/world.h"

namespace demo {

// A PNG file, painted when somebody writes it.
File painted(std::string description, int width, int height, std::function<std::vector<Color32>()> paint);

}  // namespace demo
