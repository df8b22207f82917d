#include "tools/demo/singers.h"

#include <fstream>
#include <numbers>

#include "engine/picture_files.h"
#include "tools/demo/files.h"
#include "tools/demo/video.h"

namespace demo {

namespace {

namespace fs = std::filesystem;

constexpr int width = 1136, height = 640;
constexpr int rate = 15, beats = 8, picturesPerBeat = 7, pictures = beats * picturesPerBeat;

fs::path singersSheet() { return Paths::project() / "tools/demo/singers.png"; }

// From the back to the front, as singers/sheet puts them on singers.png.
constexpr int cellWidth = 400;
struct Singer {
  double left, top;  // of the cell in the picture, from above
  float dusk;        // who stands farther back has less light
  double step;       // of the dance, before the others
};
constexpr Singer singers[] = {
    {778, 66, 0.36f, 0.5 },
    {566, 36, 0.36f, 0   },
    {-82, 44, 0.14f, 0.25},
    {356, 30, 0.14f, 0.75},
    {136, 12, 0,     0   },
};

struct Beam {
  double x, lean, swing, phase;
  Color color;
};
const Color pink{1, 0.44f, 0.78f, 1}, blue{0.5f, 0.7f, 1, 1}, violet{0.65f, 0.48f, 1, 1};
const Beam beams[] = {
    {90,   0.4,   0.12, 0,   pink  },
    {246,  -0.25, 0.1,  1.3, blue  },
    {432,  0.12,  0.16, 2.1, violet},
    {704,  -0.12, 0.16, 3.4, violet},
    {890,  0.25,  0.1,  4.2, blue  },
    {1046, -0.4,  0.12, 5.5, pink  },
};

class Stage {
 public:
  Stage()
      : background_(pixelsIn(Resources::folder / "textures/kit/background.png")), singers_(pixelsIn(singersSheet())) {}

  void paint(int number, std::span<Color32> into) const {
    double turn = 2 * std::numbers::pi * number / pictures, beat = double(number) / picturesPerBeat;
    for (int y = 0; y < height; y++) paintLights(y, turn, into);
    for (auto& singer : singers) paintSinger(singer, turn, beat, into);
    for (int y = 360; y < height; y++) {  // the words of the title are read in front of their feet
      float night = 0.92f * float(y - 360) / 280;
      for (auto& pixel : rowOf(into, y)) pixel = mixed(pixel, {10, 12, 38, 255}, night);
    }
  }

 private:
  engine::Pixels background_, singers_;

  static std::span<Color32> rowOf(std::span<Color32> picture, int y) {
    return picture.subspan(size_t(height - 1 - y) * width, width);
  }
  static Color32 mixed(Color32 a, Color32 b, float part) {
    auto mix = [part](uint8_t from, uint8_t to) {
      return uint8_t(float(from) + (float(to) - float(from)) * part + 0.5f);
    };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), 255};
  }

  void paintLights(int y, double turn, std::span<Color32> into) const {
    auto row = rowOf(into, y);
    auto from = background_.colors.begin() + ptrdiff_t(height - 1 - y) * background_.width;
    std::copy(from, from + width, row.begin());
    for (auto& beam : beams) {
      double middle = beam.x + (y + 10) * std::tan(beam.lean + beam.swing * std::sin(turn + beam.phase));
      double half = 8 + y * 0.12, light = 0.34 * (1 - double(y) / height);
      for (int x = std::max(0, int(middle - half)); x < std::min(width, int(middle + half) + 1); x++) {
        double edge = std::min(1.0, (half - std::abs(x - middle)) / (half * 0.3));
        if (edge <= 0) continue;
        auto add = [&](uint8_t& part, float color) {
          part = uint8_t(std::min(255.0, part + 255 * double(color) * light * edge));
        };
        auto& pixel = row[size_t(x)];
        add(pixel.r, beam.color.r);
        add(pixel.g, beam.color.g);
        add(pixel.b, beam.color.b);
      }
    }
  }

  // Between the pixels, too: else the slow steps would jerk.
  void paintSinger(const Singer& singer, double turn, double beat, std::span<Color32> into) const {
    int cell = int(&singer - singers) * cellWidth;
    double left = singer.left + 5 * std::sin(turn * 2 + singer.step * 4);
    double top = singer.top - 5 * std::abs(std::sin(std::numbers::pi * (beat + singer.step)));
    int fromX = int(std::ceil(left)), fromY = int(std::ceil(top));
    auto restX = float(fromX - left), restY = float(fromY - top);
    for (int y = std::max(fromY, 0); y < height; y++) {
      auto row = rowOf(into, y);
      int inCell = y - fromY;
      for (int x = std::max(fromX, 0); x < std::min(fromX + cellWidth - 1, width); x++) {
        float sum[4] = {};
        for (int i = 0; i < 4; i++) {
          float part = (i & 1 ? restX : 1 - restX) * (i & 2 ? restY : 1 - restY);
          int line = std::min(inCell + (i >> 1), singers_.height - 1);
          Color32 color =
              singers_.colors[size_t((singers_.height - 1 - line) * singers_.width + cell + x - fromX + (i & 1))];
          float cover = part * float(color.a) / 255;
          sum[0] += float(color.r) * cover;
          sum[1] += float(color.g) * cover;
          sum[2] += float(color.b) * cover;
          sum[3] += cover;
        }
        if (sum[3] <= 0) continue;
        auto part = [&](int i) { return uint8_t(std::min(255.f, sum[i] / sum[3])); };
        Color32 lit = mixed({part(0), part(1), part(2), 255}, {42, 20, 112, 255}, singer.dusk);
        auto& pixel = row[size_t(x)];
        pixel = mixed(pixel, lit, std::min(1.f, sum[3]));
      }
    }
  }
};

std::string describe(std::string_view what) {
  return fmt::format("singers {} {} on their places", fs::file_size(singersSheet()), what);
}

}  // namespace

File singersPictureFile(int beat) {
  return {describe(fmt::format("at beat {}", beat)), [beat](const fs::path& path) {
            std::vector<Color32> pixels(size_t(width * height));
            Stage().paint(beat * picturesPerBeat, pixels);
            auto png = pngOf(width, height, pixels);
            std::ofstream(path, std::ios::binary)
                .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
          }};
}

std::string singersPicture(World& world, const std::string& name, int beat) {
  return world.file(name + ".png", singersPictureFile(beat));
}

std::string singersFilm(World& world, const std::string& name) {
  constexpr int bitsPerSecond = 1'300'000;
  return world.file(name, {describe(fmt::format("dance at {}", bitsPerSecond)), [](const fs::path& path) {
                             Stage stage;
                             writeVideo(path, {.width = width,
                                               .height = height,
                                               .rate = rate,
                                               .pictures = pictures,
                                               .paint = [&](int number, auto pixels) { stage.paint(number, pixels); },
                                               .bitsPerSecond = bitsPerSecond});
                           }});
}

}  // namespace demo
