#include "tools/demo/lobbies.h"

#include <fstream>

#include "engine/picture_files.h"
#include "tools/demo/files.h"

namespace demo {

namespace {

constexpr int smaller = 4;

std::string fileOf(int number) { return read(Paths::project() / fmt::format("tools/demo/lobbies/{}.jpg", number)); }

const engine::Pixels& pixelsOf(int number) {
  static const auto all = [] {
    std::vector<engine::Pixels> pictures;
    for (int i = 1; i <= lobbies; i++) {
      auto bytes = fileOf(i);
      auto picture = engine::readPicture(std::as_bytes(std::span(bytes)));
      if (!picture) throw std::runtime_error(fmt::format("lobby {} is no picture", i));
      pictures.push_back(std::move(*picture));
    }
    return pictures;
  }();
  return all[size_t(number - 1)];
}

Color32 averageAt(const engine::Pixels& picture, int left, int bottom, int size) {
  left = std::clamp(left, 0, picture.width - size), bottom = std::clamp(bottom, 0, picture.height - size);
  int sum[3] = {}, count = size * size;
  for (int i = 0; i < count; i++) {
    auto& color = picture.colors[size_t((bottom + i / size) * picture.width + left + i % size)];
    sum[0] += color.r, sum[1] += color.g, sum[2] += color.b;
  }
  return {uint8_t(sum[0] / count), uint8_t(sum[1] / count), uint8_t(sum[2] / count), 255};
}

std::string smallerFile(int number) {
  auto& picture = pixelsOf(number);
  int width = picture.width / smaller, height = picture.height / smaller;
  std::vector<Color32> pixels;
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) pixels.push_back(averageAt(picture, x * smaller, y * smaller, smaller));
  auto jpeg = engine::writeJpeg(width, height, pixels, 80);
  return {reinterpret_cast<const char*>(jpeg.data()), jpeg.size()};
}

}  // namespace

Color32 lobbyAt(int number, float x, float y, float size) {
  auto& picture = pixelsOf(number);
  int pixels = std::max(1, int(size * float(picture.width) + 0.5f));
  return averageAt(picture, int(x * float(picture.width)) - pixels / 2,
                   picture.height - 1 - int(y * float(picture.height)) - pixels / 2, pixels);
}

std::string lobbyPicture(World& world, const std::string& name, int number, bool isSmall) {
  auto description = fmt::format("lobby {} {}", isSmall ? "small" : "large", File{fileOf(number), {}}.version());
  return world.file(name + ".jpg", {description, [number, isSmall](const std::filesystem::path& path) {
                                      std::ofstream(path, std::ios::binary)
                                          << (isSmall ? smallerFile(number) : fileOf(number));
                                    }});
}

}  // namespace demo
