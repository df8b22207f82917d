#include "tools/demo/screens.h"

#include <fstream>

#include "tools/demo/cast.h"
#include "tools/demo/files.h"
#include "tools/demo/film_words.h"

namespace demo {

namespace {

constexpr int width = 960, height = 540;
constexpr float unit = width / 1136.f;  // in pixels
constexpr Color32 night{10, 13, 40, 255};
constexpr Paint ice{0.62f, 0.91f, 1, 1}, pink{0.83f, 0.16f, 0.53f, 1};

struct Room {  // its middle and its size, in pixels
  int x, y, width, height;
};

struct Drawing {
  std::vector<Color32> pixels;

  void paint(int x, int y, Paint paint) {  // y counts from below
    if (x < 0 || y < 0 || x >= width || y >= height || paint.a <= 0) return;
    auto& pixel = pixels[size_t(y * width + x)];
    pixel = colorOf(over(paint, paintOf(pixel)));
  }
  void write(const std::string& lines, const Room& room, float zoom) {
    auto words = drawFilmWords(room.width, room.height, lines, night, zoom);
    for (int y = 0; y < room.height; y++)
      for (int x = 0; x < room.width; x++)
        paint(room.x - room.width / 2 + x, room.y - room.height / 2 + y, paintOf(words[size_t(y * room.width + x)]));
  }
};

struct Ring {
  float x, y, halfWidth, halfHeight;  // in pixels, from the left lower corner

  Ring(const Place& place, float scale)
      : x(width / 2.f + place.x * unit * scale),
        y(height / 2.f + place.y * unit * scale),
        halfWidth(place.width * unit * scale / 2 + 6),
        halfHeight(place.height * unit * scale / 2 + 6) {}

  float outside(float atX, float atY) const {  // how far; inside of it below 0
    float corner = std::min({halfWidth, halfHeight, 16.f});
    float beside = std::abs(atX - x) - halfWidth + corner, above = std::abs(atY - y) - halfHeight + corner;
    return std::hypot(std::max(beside, 0.f), std::max(above, 0.f)) + std::min(std::max(beside, above), 0.f) - corner;
  }
};

// In the middle of the night that surrounds it.
std::vector<Color32> shrunk(const std::vector<Color32>& pixels, float scale) {
  std::vector<Color32> all;
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) {
      float fromX = (float(x) + 0.5f - width / 2.f) / scale + width / 2.f - 0.5f;
      float fromY = (float(y) + 0.5f - height / 2.f) / scale + height / 2.f - 0.5f;
      int left = int(std::floor(fromX)), low = int(std::floor(fromY));
      if (left < 0 || low < 0 || left + 1 >= width || low + 1 >= height) {
        all.push_back(night);
        continue;
      }
      float right = fromX - float(left), up = fromY - float(low);
      auto mixed = [&](uint8_t Color32::* part) {
        auto at = [&](int i, int j) { return float(pixels[size_t((low + j) * width + left + i)].*part); };
        return uint8_t((at(0, 0) * (1 - right) + at(1, 0) * right) * (1 - up) +
                       (at(0, 1) * (1 - right) + at(1, 1) * right) * up);
      };
      all.push_back({mixed(&Color32::r), mixed(&Color32::g), mixed(&Color32::b), 255});
    }
  return all;
}

// For words: the first where no ring is.
const Room& roomBeside(const std::vector<Ring>& rings) {
  static constexpr Room rooms[] = {
      {480, 135, 420, 120},
      {480, 405, 420, 120},
      {480, 70,  420, 120},
      {480, 470, 420, 120},
      {165, 270, 310, 120},
      {795, 270, 310, 120}
  };
  auto isFree = [&](auto& room) {
    return std::ranges::none_of(rings, [&](auto& ring) {
      return std::abs(ring.x - float(room.x)) < ring.halfWidth + float(room.width) / 2 &&
             std::abs(ring.y - float(room.y)) < ring.halfHeight + float(room.height) / 2;
    });
  };
  auto found = std::ranges::find_if(rooms, isFree);
  return found == std::end(rooms) ? rooms[0] : *found;
}

std::vector<Color32> drawShown(const std::filesystem::path& file, const std::vector<Place>& places,
                               const std::string& caption) {
  constexpr float line = 2, glow = 9;
  float shade = caption.empty() ? 0.3f : 0.72f;
  float scale = caption.empty() ? 1 : 0.9f;  // it fills a phone, and a tablet shows nine tenths of its width
  std::vector<Ring> rings;
  for (auto& place : places) rings.emplace_back(place, scale);
  auto screen = pixelsIn(file).colors;
  Drawing drawing{caption.empty() ? screen : shrunk(screen, scale)};
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) {
      float outside = float(width);
      for (auto& ring : rings) outside = std::min(outside, ring.outside(float(x) + 0.5f, float(y) + 0.5f));
      auto dark = paintOf(night), light = ice;
      dark.a = shade * std::clamp(outside, 0.f, 1.f);
      light.a = std::max(std::clamp(line + 0.5f - std::abs(outside), 0.f, 1.f), 0.5f - std::abs(outside) / glow);
      drawing.paint(x, y, dark);
      drawing.paint(x, y, light);
    }
  for (size_t i = 0; rings.size() > 1 && i < rings.size(); i++) {
    constexpr int radius = 17;
    int middleX = int(rings[i].x + rings[i].halfWidth) + radius + 8, middleY = int(rings[i].y);
    for (int y = -radius - 1; y <= radius; y++)
      for (int x = -radius - 1; x <= radius; x++) {
        auto disc = pink;
        disc.a = std::clamp(radius - std::hypot(float(x) + 0.5f, float(y) + 0.5f), 0.f, 1.f);
        drawing.paint(middleX + x, middleY + y, disc);
      }
    drawing.write(std::to_string(i + 1), {middleX, middleY, 2 * radius, 2 * radius}, 1);
  }
  if (!caption.empty()) drawing.write(caption, roomBeside(rings), 1.3f);
  return std::move(drawing.pixels);
}

}  // namespace

std::string shown(World& world, const std::string& name, const Shown& plan, Language language,
                  const std::string& caption) {
  bool isKorean = language == Language::koKR;
  auto file = Paths::project() / fmt::format("tools/demo/screens/{}/{}.jpg", isKorean ? "ko" : "en", plan.screen);
  auto description = fmt::format("shown {} {}", File{read(file), {}}.version(), caption);
  std::vector<Place> places;
  for (auto& place : isKorean ? plan.korean : plan.english)
    if (place.width > 0) {
      places.push_back(place);
      description += fmt::format(" {},{} {}x{}", place.x, place.y, place.width, place.height);
    }
  return world.file(fmt::format("{}{}.jpg", name, languageEndings[isKorean ? 0 : 1]),
                    {description, [=](const std::filesystem::path& path) {
                       auto jpeg = engine::writeJpeg(width, height, drawShown(file, places, caption), 55);
                       std::ofstream(path, std::ios::binary)
                           .write(reinterpret_cast<const char*>(jpeg.data()), std::streamsize(jpeg.size()));
                     }});
}

}  // namespace demo
