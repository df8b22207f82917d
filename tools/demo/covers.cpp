#include "tools/demo/covers.h"

#include "tools/demo/files.h"

namespace demo {

namespace {

constexpr int side = 320, perRow = 6;

const engine::Pixels& sheet() {
  static const auto pixels = pixelsIn(Paths::project() / "tools/demo/covers.png");
  return pixels;
}

}  // namespace

Color32 coverAt(int number, float x, float y) {
  auto& all = sheet();
  auto place = [](float part) { return std::clamp(int(part * side), 0, side - 1); };
  int column = number % perRow * side + place(x), row = number / perRow * side + place(y);
  return all.colors[size_t(all.height - 1 - row) * size_t(all.width) + size_t(column)];
}

}  // namespace demo
