#include "tools/demo/painted.h"

#include <fstream>

namespace demo {

File painted(std::string description, int width, int height, std::function<std::vector<Color32>()> paint) {
  return {std::move(description), [=](const std::filesystem::path& path) {
            auto png = pngOf(width, height, paint());
            std::ofstream(path, std::ios::binary)
                .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
          }};
}

}  // namespace demo
