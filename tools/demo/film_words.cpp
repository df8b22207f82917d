#include "tools/demo/film_words.h"

#include "engine/picture_files.h"
#include "tools/demo/painted.h"

namespace demo {

namespace {

constexpr int edgeWidth = 5;

class Letters {
 public:
  Letters(int width, int height, const std::string& lines, float zoom)  // pictures have smaller letters
      : zoom_(zoom),
        picture_(*readPicture(
            draw({int(float(width) / zoom), int(float(height) / zoom), {}, lines, Figure::None, 0, true}))) {}

  // How much of the pixel they cover. Smooth, with the soft edges of the smaller letters made sharp again.
  float at(int x, int y) const {
    float fromX = (float(x) + 0.5f) / zoom_ - 0.5f, fromY = (float(y) + 0.5f) / zoom_ - 0.5f;
    int left = int(std::floor(fromX)), low = int(std::floor(fromY));
    float right = fromX - float(left), up = fromY - float(low);
    float mixed = (white(left, low) * (1 - right) + white(left + 1, low) * right) * (1 - up) +
                  (white(left, low + 1) * (1 - right) + white(left + 1, low + 1) * right) * up;
    return std::clamp((mixed - 0.5f) * zoom_ + 0.5f, 0.f, 1.f);
  }

 private:
  float zoom_;
  engine::Pixels picture_;

  float white(int x, int y) const {  // they have a dark shadow, too
    if (x < 0 || y < 0 || x >= picture_.width || y >= picture_.height) return 0;
    auto& c = picture_.colors[size_t(y * picture_.width + x)];
    return float(c.r * c.a) / (255 * 255);
  }
};

}  // namespace

std::vector<Color32> drawFilmWords(int width, int height, const std::string& lines, Color32 edge, float zoom) {
  Letters letters(width, height, lines, zoom);
  std::vector<float> white;
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) white.push_back(letters.at(x, y));
  std::vector<Color32> pixels;
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) {
      float inside = white[size_t(y * width + x)], near = inside;
      for (int toY = std::max(y - edgeWidth, 0); toY <= std::min(y + edgeWidth, height - 1); toY++)
        for (int toX = std::max(x - edgeWidth, 0); toX <= std::min(x + edgeWidth, width - 1); toX++) {
          float away = std::hypot(float(toX - x), float(toY - y));
          near = std::max(near, std::min(white[size_t(toY * width + toX)], float(edgeWidth) + 0.5f - away));
        }
      auto mix = [&](uint8_t part) { return uint8_t(float(part) + float(255 - part) * inside); };
      pixels.push_back({mix(edge.r), mix(edge.g), mix(edge.b), uint8_t(255 * near)});
    }
  return pixels;
}

File filmWords(int width, int height, const std::string& lines, Color32 edge) {
  return painted(fmt::format("film words {}x{} {:02x}{:02x}{:02x} {}", width, height, edge.r, edge.g, edge.b, lines),
                 width, height, [=] { return drawFilmWords(width, height, lines, edge); });
}

}  // namespace demo
