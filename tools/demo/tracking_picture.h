#pragma once
#include "engine/math.h"

// A picture that is held into the camera: bright splinters with many corners, by which it is found, and its name in
// letters. Each seed gives another one. Any thread.
namespace demo {

std::vector<Color32> trackingPicture(int size, uint32_t seed, const std::string& letters);

}  // namespace demo
