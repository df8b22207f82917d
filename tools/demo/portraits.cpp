#include "tools/demo/portraits.h"

#include <fstream>

#include "engine/picture_files.h"
#include "tools/demo/media.h"

namespace demo {

namespace {

constexpr int cellWidth = 360, cellHeight = 506, perRow = 6, rows = 4;  // of singers; below them stand the frames

std::filesystem::path sheetFile() { return Paths::project() / "tools/demo/portraits.png"; }

const engine::Pixels& sheet() {
  static const auto pixels = [] {
    auto file = sheetFile();
    std::ifstream in(file, std::ios::binary);
    std::string bytes(std::istreambuf_iterator<char>(in), {});
    auto read = engine::readPicture(std::as_bytes(std::span(bytes)));
    if (!read) throw std::runtime_error(fmt::format("{} is no picture", file.string()));
    return std::move(*read);
  }();
  return pixels;
}

struct Paint {  // 0..1, not multiplied by alpha
  float r = 0, g = 0, b = 0, a = 0;
};

Paint over(Paint top, Paint below) {
  float rest = below.a * (1 - top.a), a = top.a + rest;
  if (a <= 0) return {};
  auto mix = [&](float t, float b) { return (t * top.a + b * rest) / a; };
  return {mix(top.r, below.r), mix(top.g, below.g), mix(top.b, below.b), a};
}
Paint paintOf(Color32 c) { return {float(c.r) / 255, float(c.g) / 255, float(c.b) / 255, float(c.a) / 255}; }
Color32 colorOf(Paint p) {
  auto byte = [](float part) { return uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  return {byte(p.r), byte(p.g), byte(p.b), byte(p.a)};
}

// A part of a cell, in its pixels from above: the average of what lies there.
Paint average(int column, int row, float left, float top, float right, float bottom) {
  auto& all = sheet();
  Paint sum;
  int count = 0;
  for (int y = std::max(int(top), 0); y < std::min(std::max(int(bottom), int(top) + 1), cellHeight); y++)
    for (int x = std::max(int(left), 0); x < std::min(std::max(int(right), int(left) + 1), cellWidth); x++, count++) {
      auto pixel =
          paintOf(all.colors[size_t((all.height - 1 - row * cellHeight - y) * all.width + column * cellWidth + x)]);
      sum = {sum.r + pixel.r * pixel.a, sum.g + pixel.g * pixel.a, sum.b + pixel.b * pixel.a, sum.a + pixel.a};
    }
  if (sum.a <= 0) return {};
  return {sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / float(count)};
}

// Beams of light over a colour that darkens downwards.
Paint ground(Color32 color, float x, float y) {
  auto c = over({0.3f, 0.28f, 0.7f, 0.35f}, paintOf(color));  // it is night on the stage
  float light = 1.25f - 0.7f * y;
  bool isBeam = (x > 0.1f + y * 0.02f && x < 0.3f + y * 0.3f) || (x > 0.72f - y * 0.05f && x < 0.86f + y * 0.1f);
  float white = isBeam ? 0.22f : 0.08f;
  auto lit = [&](float part) { return std::min(part * light, 1.f) * (1 - white) + white; };
  return {lit(c.r), lit(c.g), lit(c.b), 1};
}

bool isClear(const Portrait& p) { return p.look == Portrait::CutOut || p.look == Portrait::Round; }

// `turn`: where the artist and the lights are on their way to and fro, from 0 to 2 pi.
std::vector<Color32> draw(const Portrait& p, double turn = 0) {
  auto sway = float(std::sin(turn)), bounce = float(std::abs(std::sin(2 * turn)));
  // Of pictures that are wider than a card, the upper part is shown.
  constexpr float head = 410;  // its height, with some air
  float step = p.look == Portrait::Round
                   ? head / float(p.height)
                   : std::min(float(cellWidth) / float(p.width), float(cellHeight) / float(p.height));
  float left = (float(cellWidth) - float(p.width) * step) / 2;
  std::vector<Color32> pixels(size_t(p.width * p.height));
  for (int y = 0; y < p.height; y++)
    for (int x = 0; x < p.width; x++) {
      float fromX = left + float(x) * step + 9 * sway, fromY = float(y) * step - 6 * bounce;
      auto singer = average(p.artist % perRow, p.artist / perRow % rows, fromX, fromY, fromX + step, fromY + step);
      auto& pixel = pixels[size_t((p.height - 1 - y) * p.width + x)];
      if (p.look == Portrait::CutOut) {
        pixel = colorOf(singer);
      } else if (p.look == Portrait::Outline) {
        pixel = colorOf(over({0.165f, 0.208f, 0.44f, singer.a}, {0.05f, 0.065f, 0.2f, 1}));
      } else {
        auto painted =
            over(singer, ground(p.ground, float(x) / float(p.width) + 0.06f * sway, float(y) / float(p.height)));
        if (p.look == Portrait::Round) {
          float radius = float(p.width) / 2;
          painted.a = std::clamp(radius - std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius), 0.f, 1.f);
        }
        pixel = colorOf(painted);
      }
    }
  return pixels;
}

std::vector<Color32> draw(const GroupPortrait& p) {
  struct Singer {
    int artist;
    float middle, top, size;  // shares of the picture's width and height
  };
  std::vector<Singer> singers;  // from the front
  singers.push_back({p.firstArtist, 0.5f, 0.15f, 0.9f});
  if (p.members > 1) singers.push_back({p.firstArtist + 1, 0.16f, 0.05f, 0.74f});
  if (p.members > 2) singers.push_back({p.firstArtist + 2, 0.84f, 0.05f, 0.74f});

  std::vector<Color32> pixels(size_t(p.width * p.height));
  for (int y = 0; y < p.height; y++)
    for (int x = 0; x < p.width; x++) {
      Paint painted;
      for (auto& [artist, middle, top, size] : singers) {
        float step = float(cellHeight) / (size * float(p.height));
        float left = float(cellWidth) / 2 + (float(x) - middle * float(p.width)) * step;
        float above = (float(y) - top * float(p.height)) * step;
        if (left < 0 || above < 0) continue;
        painted =
            over(painted, average(artist % perRow, artist / perRow % rows, left, above, left + step, above + step));
      }
      pixels[size_t((p.height - 1 - y) * p.width + x)] =
          colorOf(over(painted, ground(p.ground, float(x) / float(p.width), float(y) / float(p.height))));
    }
  return pixels;
}

void write(const std::filesystem::path& path, const std::vector<std::byte>& bytes) {
  std::ofstream(path, std::ios::binary)
      .write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
}

struct FrameSize {
  const char* ending;
  int width, height;
  int clearX = 0, clearY = 0;  // a margin beside and above it, which screens count with
};
constexpr FrameSize frameSizes[] = {
    {"", 238, 330, 16, 15},
    {"_Large", 238, 330, 16, 15}, // they stand out a little, so that no corner of the
                                   // picture is seen
    {"_Small", 98, 136, 9, 10},
    {"_Collection", 98, 136, 9, 10},
    {"_Zoom", 380, 526},
};

void drawFrame(const std::filesystem::path& path, const FrameSize& size, int grade, Color32 line) {
  float stepX = float(cellWidth) / float(size.width), stepY = float(cellHeight) / float(size.height);
  int width = size.width + 2 * size.clearX, height = size.height + 2 * size.clearY;
  std::vector<Color32> pixels(size_t(width * height), Color32{0, 0, 0, 0});
  for (int y = 0; y < size.height; y++)
    for (int x = 0; x < size.width; x++) {
      float fromX = float(x) * stepX, fromY = float(y) * stepY;
      auto frame = average(grade, rows, fromX, fromY, fromX + stepX, fromY + stepY);
      int inside = std::min({x, y, size.width - 1 - x, size.height - 1 - y}) - size.width * 10 / 226;  // its inner edge
      if (inside == 1 && frame.a < 0.9f) frame = over(frame, paintOf(line));
      pixels[size_t((height - 1 - y - size.clearY) * width + x + size.clearX)] = colorOf(frame);
    }
  write(path, engine::writePng(width, height, pixels));
}

void drawOpenFrame(const std::filesystem::path& path, int grade) {
  constexpr float border = 15.5f, corner = 13, halfWidth = cellWidth / 2.f, halfHeight = cellHeight / 2.f;
  constexpr int tab = 90;  // says the grade
  std::vector<Color32> pixels(size_t(cellWidth * cellHeight), Color32{0, 0, 0, 0});
  for (int y = 0; y < cellHeight; y++)
    for (int x = 0; x < cellWidth; x++) {
      float beside = std::abs(float(x) + 0.5f - halfWidth) - (halfWidth - border - corner);
      float above = std::abs(float(y) + 0.5f - halfHeight) - (halfHeight - border - corner);
      float outside = std::hypot(std::max(beside, 0.f), std::max(above, 0.f)) - corner + 0.5f;  // of the opening
      auto paint = average(grade, rows, float(x), float(y), float(x + 1), float(y + 1));
      if (y >= tab) paint.a *= std::clamp(outside, 0.f, 1.f);
      pixels[size_t((cellHeight - 1 - y) * cellWidth + x)] = colorOf(paint);
    }
  write(path, engine::writePng(cellWidth, cellHeight, pixels));
}

uintmax_t drawing() {  // another one, when somebody has drawn the sheet anew
  static const auto size = std::filesystem::file_size(sheetFile());
  return size;
}

}  // namespace

std::string portrait(World& world, const std::string& name, const Portrait& p) {
  auto what = fmt::format("portrait by {}: {}x{} {} {} {:02x}{:02x}{:02x}", drawing(), p.width, p.height,
                          p.artist % (perRow * rows), int(p.look), p.ground.r, p.ground.g, p.ground.b);
  return world.file(name + (isClear(p) ? ".png" : ".jpg"),
                    {what, [p](const std::filesystem::path& path) {
                       auto pixels = draw(p);
                       write(path, isClear(p) ? engine::writePng(p.width, p.height, pixels)
                                              : engine::writeJpeg(p.width, p.height, pixels, 88));
                     }});
}

std::string portrait(World& world, const std::string& name, const GroupPortrait& p) {
  auto what = fmt::format("group by {}: {}x{} {} {} {:02x}{:02x}{:02x}", drawing(), p.width, p.height, p.firstArtist,
                          std::min(p.members, 3), p.ground.r, p.ground.g, p.ground.b);
  return world.file(name + ".jpg", {what, [p](const std::filesystem::path& path) {
                                      write(path, engine::writeJpeg(p.width, p.height, draw(p), 88));
                                    }});
}

std::string portraitFilm(World& world, const std::string& name, const Portrait& p) {
  auto what = fmt::format("film by {}: {}x{} {} {:02x}{:02x}{:02x}", drawing(), p.width, p.height,
                          p.artist % (perRow * rows), p.ground.r, p.ground.g, p.ground.b);
  return film(world, name, what, p.width, p.height, p.artist,
              [p](double turn, std::span<Color32> pixels) { std::ranges::copy(draw(p, turn), pixels.begin()); });
}

std::string frames(World& world, const std::string& name, int grade, Color32 line) {
  auto what = fmt::format("card frames of {}: {} {:02x}{:02x}{:02x}", drawing(), grade, line.r, line.g, line.b);
  std::string address;
  for (auto& size : frameSizes) {  // the client puts the endings into one address, so the version is one, too
    auto draw = [&size, grade, line](const std::filesystem::path& path) { drawFrame(path, size, grade, line); };
    auto given = world.file(fmt::format("{}{}.png", name, size.ending), {what, draw, size.ending});
    if (address.empty()) address = given;
  }
  return address;
}

std::string openFrame(World& world, const std::string& name, int grade) {
  return world.file(name + ".png", {fmt::format("open frame of {}: {} with round corners", drawing(), grade),
                                    [grade](const std::filesystem::path& path) { drawOpenFrame(path, grade); }});
}

}  // namespace demo
