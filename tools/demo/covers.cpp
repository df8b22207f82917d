#include "tools/demo/covers.h"

#include <fstream>

#include "engine/picture_files.h"

namespace demo {

namespace {

constexpr int side = 320, perRow = 6;

const engine::Pixels& sheet() {
  static const auto pixels = [] {
    auto file = Paths::project() / "tools/demo/covers.png";
    std::ifstream in(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    auto read = engine::readPicture(std::as_bytes(std::span(bytes)));
    if (!read) throw std::runtime_error(fmt::format("{} is no picture", file.string()));
    return std::move(*read);
  }();
  return pixels;
}

Color32 mixed(Color32 a, Color32 b, float part) {
  auto mix = [part](uint8_t from, uint8_t to) {
    return uint8_t(float(from) + (float(to) - float(from)) * part + 0.5f);
  };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), 255};
}

Color32 pixelOf(int number, int x, int y) {
  auto& all = sheet();
  x = std::clamp(x, 0, side - 1) + number % perRow * side;
  y = std::clamp(y, 0, side - 1) + number / perRow * side;
  return all.colors[size_t(all.height - 1 - y) * size_t(all.width) + size_t(x)];
}

// Between the four nearest of a grid whose points lie `step` pixels apart: the wider, the softer.
Color32 sample(int number, float x, float y, int step) {
  float column = x * side / float(step) - 0.5f, row = y * side / float(step) - 0.5f;
  int left = int(std::floor(column)), top = int(std::floor(row));
  auto at = [&](int i, int j) { return pixelOf(number, (2 * i + 1) * step / 2, (2 * j + 1) * step / 2); };
  float right = column - float(left), below = row - float(top);
  return mixed(mixed(at(left, top), at(left + 1, top), right), mixed(at(left, top + 1), at(left + 1, top + 1), right),
               below);
}

}  // namespace

Color32 coverAt(int number, float x, float y, float width) {
  float inside = (x - 0.5f) * width + 0.5f;
  if (width <= 1) return sample(number, inside, y, 1);
  constexpr int soft = side / 8;
  auto around = mixed(sample(number, 0, y, soft), sample(number, 1, y, soft), std::clamp(inside, 0.f, 1.f));
  float fromEdge = std::min(inside, 1 - inside);
  return fromEdge <= 0 ? around : mixed(around, sample(number, inside, y, 1), std::min(fromEdge * 6, 1.f));
}

}  // namespace demo
