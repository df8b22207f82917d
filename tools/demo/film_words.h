#pragma once
#include "tools/demo/world.h"

// White words that lie over films, with a broad edge that keeps them readable there.
namespace demo {

std::vector<Color32> drawFilmWords(int width, int height, const std::string& lines, Color32 edge, float zoom = 1.8f);
File filmWords(int width, int height, const std::string& lines, Color32 edge);

}  // namespace demo
