#include "ar/tracking/table_top.h"

#include "ar/tracking/camera.h"

namespace {

struct Paint {
  double r, g, b;
  void Cover(const Paint& with, double part) {
    r += (with.r - r) * part;
    g += (with.g - g) * part;
    b += (with.b - b) * part;
  }
};

struct Oval {
  double x, y, width, height;
  double ring = 0;                 // half the width of its line; 0: it is filled
  double Outside(Vec2 at) const {  // so far is a point; inside it is negative
    double away = (std::hypot((at.x - x) / width, (at.y - y) / height) - 1) * std::min(width, height);
    return ring > 0 ? std::abs(away) - ring : away;
  }
};

struct Part {
  Paint paint;
  Oval oval;
  double cover = 1, blur = 16;
};

constexpr Paint wood{96, 62, 58}, grain{112, 74, 64}, night{20, 14, 30}, band{92, 88, 160};
constexpr double ears = 226;  // the headphones' band ends there
constexpr Oval bow{552, 238, 56, 70, 7};
constexpr Part shadows[] = {
    {night, {96, 84, 62, 50},   0.6, 46},
    {night, {560, 206, 76, 40}, 0.6, 46},
};
constexpr Part things[] = {
    {{196, 110, 128}, {136, 112, 24, 20, 6}}, // a mug, from its handle to the light in its coffee
    {{214, 124, 140}, {84, 104, 52, 46}},
    {{240, 176, 170}, {84, 108, 46, 40}},
    {{70, 38, 36}, {84, 107, 37, 32}},
    {{120, 72, 56}, {76, 116, 20, 12}, 0.7},
    {{70, 64, 132}, {496, 216, 22, 36}}, // headphones
    {{128, 122, 206}, {493, 222, 12, 22}, 0.8},
    {{70, 64, 132}, {608, 216, 22, 36}},
    {{128, 122, 206}, {605, 222, 12, 22}, 0.8},
};

// How much of a point is covered by what ends so many pixels from it.
double Soft(double outside, double blur) {
  double part = std::clamp(0.5 - outside / blur, 0.0, 1.0);
  return part * part * (3 - 2 * part);
}

Color32 TableAt(Vec2 at) {
  Paint paint = wood;
  auto draw = [&](std::span<const Part> parts) {
    for (auto& part : parts) paint.Cover(part.paint, part.cover * Soft(part.oval.Outside(at), part.blur));
  };
  paint.Cover(grain, 0.5 + 0.5 * std::sin(at.y / 19 + 1.5 * std::sin(at.x / 170)));
  draw(shadows);
  paint.Cover(band, std::min(Soft(bow.Outside(at), 16), Soft(ears - at.y, 16)));
  draw(things);

  double light = std::exp(-std::pow((at.x - 300) / 270, 2) - std::pow((at.y - 230) / 170, 2));
  auto lit = [light](double part, double dark, double lamp) {
    return uint8_t(std::min(part * (dark + light * (lamp - dark)), 255.0));
  };
  return {lit(paint.r, 0.45, 2.1), lit(paint.g, 0.45, 1.95), lit(paint.b, 0.8, 1.6), 255};
}

}  // namespace

std::vector<Color32> PaintTableTop() {
  std::vector<Color32> pixels;
  for (int y = 0; y < PhoneCamera::height; ++y)
    for (int x = 0; x < PhoneCamera::width; ++x) pixels.push_back(TableAt({double(x), double(y)}));
  return pixels;
}
