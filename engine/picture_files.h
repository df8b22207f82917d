#pragma once
#include "engine/math.h"

// PNG and JPEG, to and from pixels. Row 0 is the lowest. Any thread.
namespace engine {

struct Pixels {
  int width = 0, height = 0;
  std::vector<Color32> colors;
};

// Empty when it is neither, broken, cut off, or above 8192 on a side: pictures come from the network, so the size is
// read before anything is allocated.
std::optional<Pixels> readPicture(std::span<const std::byte> file);

std::vector<std::byte> writePng(int width, int height, std::span<const Color32>);
std::vector<std::byte> writeJpeg(int width, int height, std::span<const Color32>, int quality);

}  // namespace engine
