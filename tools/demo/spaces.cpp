#include "tools/demo/spaces.h"

#include <fstream>

#include "data/records/space.h"
#include "engine/picture_files.h"
#include "tools/demo/files.h"
#include "tools/demo/packs.h"

namespace demo {

namespace {

std::filesystem::path sheetFile() { return Paths::project() / "tools/demo/park.png"; }

struct Layer {
  const char* name;
  int top, width, height;   // on the sheet
  SpacePlan::Place middle;  // in the space, of which the card shows 32 x 45 units where z is 0
  float units;              // its width there
} constexpr layers[] = {
    {"sky",  0,    840, 960, {0, 0, 60},    84},
    {"far",  976,  840, 560, {0, 9.3f, 45}, 76},
    {"mid",  1552, 840, 960, {0, 1, 22},    58},
    {"near", 2528, 640, 260, {0, -16, -10}, 36},
};

std::string cut(const engine::Pixels& sheet, const Layer& layer, int left) {
  std::vector<Color32> pixels;
  for (int y = layer.height; y-- > 0;) {
    auto from = sheet.colors.begin() + ptrdiff_t(sheet.height - 1 - layer.top - y) * sheet.width + left;
    pixels.insert(pixels.end(), from, from + layer.width);
  }
  auto png = engine::writePng(layer.width, layer.height, pixels);
  return {reinterpret_cast<const char*>(png.data()), png.size()};
}

struct Time {
  const char* name;
  int from;
  int left;  // of its pictures on the sheet
} constexpr times[] = {
    {"day",   6,  0  },
    {"night", 18, 856},
};

std::string fileOf(const Time& time, const Layer& layer) { return fmt::format("{}_{}.png", time.name, layer.name); }

std::string planOfPark() {
  SpacePlan plan;
  for (auto& time : times) {
    auto& variant = plan.variants.emplace_back();
    variant.from = time.from;
    for (auto& layer : layers)
      variant.pictures.push_back(
          {fileOf(time, layer), layer.middle, layer.units, layer.units * float(layer.height) / float(layer.width)});
  }
  return toText(plan);
}

void write(const std::filesystem::path& path) {
  auto sheet = pixelsIn(sheetFile());
  std::vector<std::pair<std::string, std::string>> files{
      {"park.json", planOfPark()}
  };
  for (auto& time : times)
    for (auto& layer : layers) files.emplace_back(fileOf(time, layer), cut(sheet, layer, time.left));
  auto zip = zipOf(files);
  std::ofstream(path, std::ios::binary).write(zip.data(), std::streamsize(zip.size()));
}

}  // namespace

std::string parkSpace(World& world) {
  return world.file("space/park_android.abd",
                    {fmt::format("park of {}: {}", std::filesystem::file_size(sheetFile()), planOfPark()), &write});
}

std::string placeInPark() { return R"({"position":{"x":0,"y":-8,"z":0},"scale":{"x":7.2,"y":7.2,"z":1}})"; }

}  // namespace demo
