#include "tools/demo/stage_lights.h"

#include "engine/resources.h"
#include "tools/demo/files.h"

namespace demo {

namespace {

constexpr Color32 lights[] = {
    {90,  230, 200, 255}, // mint
    {150, 110, 255, 255}, // violet
    {70,  200, 255, 255}, // ice
    {100, 130, 255, 255}, // blue
    {255, 90,  180, 255}, // pink
    {255, 190, 100, 255}, // gold
    {225, 100, 255, 255}, // orchid
};

struct Beam {
  double x, lean, phase;  // where it comes from, as a part of the width; how it leans, and when
  double strength;
};
constexpr Beam beams[] = {
    {0.06, 0.34,  0,   1   },
    {0.24, -0.2,  1.3, 0.6 },
    {0.4,  0.1,   2.1, 0.75},
    {0.6,  -0.1,  3.4, 0.75},
    {0.76, 0.2,   4.2, 0.6 },
    {0.94, -0.34, 5.5, 1   },
};

const engine::Pixels& stage() {
  static const auto pixels = pixelsIn(Resources::folder / "textures/kit/background.png");
  return pixels;
}
constexpr int stageWidth = 1136, stageHeight = 640;  // of the sheet, which has more beside it

}  // namespace

void paintStageLights(int width, int height, int look, double turn, std::span<Color32> into) {
  constexpr double dark = 0.85, swing = 0.035, brightest = 0.3;
  auto& light = lights[size_t(look) % std::size(lights)];
  // What is upright shows the middle of the stage.
  double step = std::min(double(stageWidth) / width, double(stageHeight) / height);
  double left = (stageWidth - width * step) / 2, top = (stageHeight - height * step) / 2;
  for (int y = 0; y < height; y++) {
    double down = (y + 0.5) / height, proportion = double(height) / width;
    double half = 0.012 + 0.1 * down * proportion;
    auto from = stage().colors.begin() + ptrdiff_t(stageHeight - 1 - int(top + (y + 0.5) * step)) * stage().width;
    double middles[std::size(beams)];
    for (size_t i = 0; i < std::size(beams); i++)
      middles[i] = beams[i].x + down * proportion * std::tan(beams[i].lean + swing * std::sin(turn + beams[i].phase));
    for (int x = 0; x < width; x++) {
      double across = (x + 0.5) / width, lit = 0.05;
      for (size_t i = 0; i < std::size(beams); i++) {
        double edge = std::clamp((half - std::abs(across - middles[i])) / (half * 0.4), 0.0, 1.0);
        lit += edge * edge * (3 - 2 * edge) * beams[i].strength * brightest * (1 - 0.85 * down);
      }
      auto& behind = from[ptrdiff_t(left + (x + 0.5) * step)];
      auto part = [&](uint8_t stage, uint8_t beam) { return uint8_t(std::min(255.0, stage * dark + beam * lit)); };
      into[size_t((height - 1 - y) * width + x)] = {part(behind.r, light.r), part(behind.g, light.g),
                                                    part(behind.b, light.b), 255};
    }
  }
}

std::vector<Color32> paintPlayStage(int width, int height, Color32 light) {
  static const auto stage = pixelsIn(Resources::folder / "textures/play/backdrop.png");
  constexpr double truss = 0.165;                    // how far below the picture's upper edge it hangs
  constexpr double ofTheHall = 0.2, ofBeams = 0.42;  // how bright they are there
  constexpr double white = 0.7;                      // from here on a lamp blinds
  double step = double(stage.width) / width;
  std::vector<Color32> pixels;
  for (int y = 0; y < height; y++)
    for (int x = 0; x < width; x++) {
      int row = int(stage.height * (1 - truss) - (height - y - 0.5) * step);
      auto& there = stage.colors[size_t(row * stage.width + int((x + 0.5) * step))];
      double bright = (0.3 * there.r + 0.59 * there.g + 0.11 * there.b) / 255;
      double lit = 0.9 * std::clamp((bright - ofTheHall) / (ofBeams - ofTheHall), 0.0, 1.0);
      double glare = std::max(0.0, bright - white) * 2 * 255;
      auto part = [&](uint8_t hall, uint8_t beam) {
        return uint8_t(std::min(255.0, hall * (1 - lit) + (1.8 * bright * beam + glare) * lit));
      };
      pixels.push_back({part(there.r, light.r), part(there.g, light.g), part(there.b, light.b), 255});
    }
  return pixels;
}

}  // namespace demo
