#pragma once
#include "tools/demo/world.h"

// The singers on their stage, who stand behind the title.
namespace demo {

std::string singersFilm(World&, const std::string& name);               // 4 s, which end where they began
std::string singersPicture(World&, const std::string& name, int beat);  // of the film
File singersPictureFile(int beat);

}  // namespace demo
