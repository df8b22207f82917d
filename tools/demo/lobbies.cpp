#include "tools/demo/lobbies.h"

#include <fstream>

#include "engine/picture_files.h"

namespace demo {

namespace {

constexpr int width = 1136, height = 640, perRow = 5;  // of a picture on the sheet
constexpr int smaller = 4;

std::filesystem::path sheetFile() { return Paths::project() / "tools/demo/lobbies.jpg"; }

const engine::Pixels& sheet() {
  static const auto pixels = [] {
    std::ifstream in(sheetFile(), std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    auto read = engine::readPicture(std::as_bytes(std::span(bytes)));
    if (!read) throw std::runtime_error(fmt::format("{} is no picture", sheetFile().string()));
    return std::move(*read);
  }();
  return pixels;
}

Color32 averageAt(int left, int bottom, int size) {
  int sum[3] = {}, count = size * size;
  for (int i = 0; i < count; i++) {
    auto& color = sheet().colors[size_t((bottom + i / size) * sheet().width + left + i % size)];
    sum[0] += color.r, sum[1] += color.g, sum[2] += color.b;
  }
  return {uint8_t(sum[0] / count), uint8_t(sum[1] / count), uint8_t(sum[2] / count), 255};
}

void write(const std::filesystem::path& path, int number, int scale) {
  int left = (number - 1) % perRow * width, bottom = sheet().height - ((number - 1) / perRow + 1) * height;
  std::vector<Color32> pixels;
  for (int y = 0; y < height / scale; y++)
    for (int x = 0; x < width / scale; x++) pixels.push_back(averageAt(left + x * scale, bottom + y * scale, scale));
  auto png = engine::writePng(width / scale, height / scale, pixels);
  std::ofstream(path, std::ios::binary).write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
}

}  // namespace

Color32 lobbyAt(int number, float x, float y) {
  int column = std::clamp(int(x * width), 0, width - 1), row = std::clamp(int(y * height), 0, height - 1);
  return averageAt((number - 1) % perRow * width + column, sheet().height - 1 - (number - 1) / perRow * height - row,
                   1);
}

std::string lobbyPicture(World& world, const std::string& name, int number, bool isSmall) {
  int scale = isSmall ? smaller : 1;
  return world.file(name + ".png",
                    {fmt::format("lobby {} by {}, {}", number, scale, std::filesystem::file_size(sheetFile())),
                     [number, scale](const std::filesystem::path& path) { write(path, number, scale); }});
}

}  // namespace demo
